namespace Movra.Game;

/// <summary>Opens the targets of links in the chat, in mails and in the main screen's marquee.</summary>
public static class Links
{
    /// <param name="link">A link such as "event:KINGDOM_POS,1,20,30".</param>
    /// <param name="beforeOpening">Called just before the link's target opens.</param>
    public static void Follow(string link, Action beforeOpening)
    {
        var target = link.Trim('\'', '"');
        var parts = target[(target.IndexOf(':') + 1)..].Trim().Split(',');
        switch (parts[0])
        {
            case "KINGDOM_POS" when parts.Length >= 4 && TryGetNumber(1, out var k) && TryGetNumber(2, out var x)
                && TryGetNumber(3, out var y):
                ShowOnMap(k, x, y);
                break;
            case "ASK_AIDE" when parts.Length >= 4 && TryGetNumber(1, out var k) && TryGetNumber(2, out var x)
                && TryGetNumber(3, out var y):
                var world = GlobalManager.main_actor!.GetWorldController();
                if (!world.CheckIsSameKingdom(k, true))
                    break;
                beforeOpening();
                // Checks the map position first, because the player who asked for help may have moved.
                world.ReqGetMapGridDetail(k, x, y, world, MAP_TP.NULL, static e =>
                {
                    if (e.ps.CellType() == MAP_TP.CITY)
                        UIStrongestUnionMember.SendResources(e.ps);
                    else
                        UIMgr.instance.ShowMessage("msg_target_disappeared");
                });
                break;
            case "ENTER_KINGDOM":
                var properties = GlobalManager.main_actor!.GetPropController();
                ShowOnMap(properties.GetInt("k"), properties.GetInt("x"), properties.GetInt("y"));
                break;
            case "ACTIVITY":
                beforeOpening();
                UIActivity.Show(parts.ElementAtOrDefault(1) ?? "");
                break;
            case "LORD":
                beforeOpening();
                UILordInfo.Show();
                break;
            case "PRISON":
                beforeOpening();
                UIPrison.Show(
                    GlobalManager.main_actor!.GetZubCityController().GetBuildIduByIdSortByLv(EnumBuildName.Prison));
                break;
            case "UNION" when parts.Length >= 2:
                beforeOpening();
                UIOthersStrongestUnion.Show(parts[1], true, true);
                break;
            case "ARENA" when parts.Length >= 2 && TryGetNumber(1, out var arena):
                beforeOpening();
                UIArenaNew.Show(arena);
                break;
            case "SHOW_RALLY" when parts.Length >= 2:
                if (FindRallyError(parts[1]) is { } errorKey)
                {
                    UIMgr.instance.ShowMessage(errorKey);
                    break;
                }
                beforeOpening();
                UIRallyShow.Show(parts[1]);
                break;
            case "KINGDOM_POS" or "ASK_AIDE" or "SHOW_RALLY":
                Log.Warning($"a notice has the unreadable link {link}");
                break;
        }

        bool TryGetNumber(int i, out int value) =>
            int.TryParse(parts[i], NumberStyles.Integer, CultureInfo.InvariantCulture, out value);

        static string? FindRallyError(string rally)
        {
            var (world, lord) =
                (GlobalManager.main_actor!.GetWorldController(), GlobalManager.main_actor!.GetMainActorController());
            var kingdom = world.massDic.GetValueOrDefault(rally)?.GetInt("publisher.k") ?? 0;
            return !world.rallyList.Contains(rally)
                ? "rally_function_12"
                : kingdom > 0 && kingdom != lord.k ? "msg_map1_ac" : null;
        }

        void ShowOnMap(int kingdom, int x, int y)
        {
            beforeOpening();
            UIWorldMap.GoTo(kingdom, x, y);
        }
    }

    /// <summary>Opens a link in the chat or in a mail, and closes the screens of both.</summary>
    public static void Follow(string link) => Follow(link, static () =>
    {
        foreach (var screen in (string[])["ReadLetterEmailUI", "ReadPersonEmailUI", "EmailUI", "EmailMainUI", "ChatUI"])
            UIMgr.instance.CloseUI(screen);
    });
}
