namespace Movra.Game;

/// <summary>Follows the links of the chat, the mail and the marquee.</summary>
public static class Links
{
    /// <param name="link">As in "event:KINGDOM_POS,1,20,30".</param>
    /// <param name="leave">Runs before the link's target opens.</param>
    public static void Follow(string link, Action leave)
    {
        var target = link.Trim('\'', '"');
        var parts = target[(target.IndexOf(':') + 1)..].Trim().Split(',');
        switch (parts[0])
        {
            case "KINGDOM_POS" when parts.Length >= 4 && Number(1, out var k) && Number(2, out var x)
                && Number(3, out var y):
                GoTo(k, x, y);
                break;
            case "ASK_AIDE" when parts.Length >= 4 && Number(1, out var k) && Number(2, out var x)
                && Number(3, out var y):
                var world = GlobalManager.main_actor!.GetWorldController();
                leave();
                // He may have moved since he asked.
                world.ReqGetMapGridDetail(k, x, y, world, MAP_TP.NULL, static e =>
                {
                    if (e.ps.CellType() == MAP_TP.CITY)
                        UIStrongestUnionMember.Supply(e.ps);
                    else
                        UIMgr.instance.ShowMessage("msg_target_disappeared");
                });
                break;
            case "ENTER_KINGDOM":
                var own = GlobalManager.main_actor!.GetPropController();
                GoTo(own.GetInt("k"), own.GetInt("x"), own.GetInt("y"));
                break;
            case "ACTIVITY":
                leave();
                UIActivity.Show(parts.ElementAtOrDefault(1) ?? "");
                break;
            case "LORD":
                leave();
                UILordInfo.Show();
                break;
            case "PRISON":
                leave();
                UIPrison.Show(
                    GlobalManager.main_actor!.GetZubCityController().GetBuildIduByIdSortByLv(EnumBuildName.Prison));
                break;
            case "UNION" when parts.Length >= 2:
                leave();
                UIOthersStrongestUnion.Show(parts[1], true, true);
                break;
            case "ARENA" when parts.Length >= 2 && Number(1, out var arena):
                leave();
                UIArenaNew.Show(arena);
                break;
            case "SHOW_RALLY" when parts.Length >= 2:
                if (RefusalOf(parts[1]) is { } refusal)
                {
                    UIMgr.instance.ShowMessage(refusal);
                    break;
                }
                leave();
                UIRallyShow.Show(parts[1]);
                break;
            case "KINGDOM_POS" or "ASK_AIDE" or "SHOW_RALLY":
                Log.Warning($"a notice has the unreadable link {link}");
                break;
        }

        bool Number(int i, out int value) =>
            int.TryParse(parts[i], NumberStyles.Integer, CultureInfo.InvariantCulture, out value);

        static string? RefusalOf(string rally)
        {
            var (world, lord) =
                (GlobalManager.main_actor!.GetWorldController(), GlobalManager.main_actor!.GetMainActorController());
            var kingdom = world.massDic.GetValueOrDefault(rally)?.GetInt("publisher.k") ?? 0;
            return !world.rallyList.Contains(rally)
                ? "rally_function_12"
                : kingdom > 0 && kingdom != lord.k ? "msg_map1_ac" : null;
        }

        void GoTo(int kingdom, int x, int y)
        {
            leave();
            UIWorldMap.ShowAndMove(x, y, true, kingdom, null, null, true);
        }
    }

    /// <summary>Follows a link out of the chat or the mail, whose screens close.</summary>
    public static void Follow(string link) => Follow(link, static () =>
    {
        foreach (var screen in (string[])["ReadLetterEmailUI", "ReadPersonEmailUI", "EmailUI", "EmailMainUI", "ChatUI"])
            UIMgr.instance.CloseUI(screen);
    });
}
