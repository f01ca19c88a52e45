namespace Movra.Game;

/// <summary>Lists the rankings of each tab, with the leader of each ranking.</summary>
public class UIRankMain : SocialScreen
{
    private JsonTree m_rankData = JsonTree.Empty;

    private UIToggleEx Tabs => xWidget<UIToggleEx>("Tabs");

    public static void Show() => Open("RankMainUI");

    protected override void OnStart()
    {
        base.OnStart();
        Tabs.SetListener(DrawEntries);
    }

    protected override void Draw()
    {
        Tabs.SetTab(Args.GetString("tab") is { Length: > 0 } tab ? tab : "Local", false);
        DrawEntries();
        Fetch();
        Poll(Fetch);
    }

    private void Fetch() => Player.GetRankController().GetRankTopView(WhileOpen(reply =>
    {
        m_rankData = reply;
        DrawEntries();
    }));

    private void DrawEntries()
    {
        var tab = Tabs.currentTab!.Name;
        List("RankTypes").Refill(RankingFormat.CodesInTab(tab), (entry, code) =>
        {
            var list = RankingFormat.FindByCode(code);
            entry.SetTextKey("Name", list.Name);
            var leader = list.FormatName(
                m_rankData.SubTree(code.Split('_') is [_, var type] ? "cross_war_list." + type : "list." + code));
            entry.SetActive("first", leader != "");
            entry.SetText("des", leader);
            entry.GetWidget<Sprite>("icon").SetSpriteName(list.Icon);
            entry.GetComponent<Button>().SetButtonSpriteName(
                list.IsOfKingdoms ? "card_red" : list.IsOfAlliances ? "card_purple" : "card_blue");
            entry.SetListener(() => UIRank.Show(tab, code));
        });
    }
}
