namespace Movra.Game;

public partial class UIHorseRaceLamp
{
    /// <summary>A touched link offers a button that leads there.</summary>
    private void LinkUrl()
    {
        var link = m_Txt.LinkAt(PointerEvents.Current.Touch.WorldPoint);
        var button = xSubObject("btn")!;
        button.SetActive(link is not null);
        if (link is not null)
            button.SetListener(() => Follow(link));
    }

    private void Follow(string link)
    {
        var target = link.Trim('\'', '"');
        var parts = target[(target.IndexOf(':') + 1)..].Trim().Split(',');
        switch (parts[0])
        {
            case "KINGDOM_POS" when parts.Length >= 4 && Number(1, out var k) && Number(2, out var x) && Number(3, out var y):
                GoTo(k, x, y);
                break;
            case "ENTER_KINGDOM":
                var own = GlobalManager.main_actor!.GetPropController()!;
                GoTo(own.GetInt("k"), own.GetInt("x"), own.GetInt("y"));
                break;
            case "SHOW_RALLY" when parts.Length >= 2:
                if (!GlobalManager.main_actor!.GetComponent<WorldController>()!.rallyList.Contains(parts[1]))
                {
                    UIMgr.instance.ShowMessage("rally_function_12");
                    break;
                }
                CloseUI();
                UIRallyShow.Show(parts[1]);
                break;
            case "KINGDOM_POS" or "SHOW_RALLY":
                Log.Warning($"a notice has the unreadable link {link}");
                break;
        }

        bool Number(int i, out int value) => int.TryParse(parts[i], NumberStyles.Integer, CultureInfo.InvariantCulture, out value);
    }

    private void GoTo(int kingdom, int x, int y)
    {
        CloseUI();
        UIWorldMap.ShowAndMove(x, y, true, kingdom, null, null, true);
    }
}
