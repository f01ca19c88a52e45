/*
 * Requests the ranking before opening, then polls for it while open. Each reply goes to
 * DrawHolders, which stores it in m_holders, refills the list in the order of the hallow ids and
 * selects the same hallow again, so a refresh doesn't lose the player's choice. Select fills the
 * detail area from m_holders and the config texts.
 */
namespace Movra.Game;

/// <summary>Lists all hallows of the kingdom with their holders, and leads to the holders' castles.</summary>
public sealed class UIHallowRank : HallowScreen
{
    private JsonTree m_holders = JsonTree.Empty;

    private string m_selectedId = "";

    public static void Show() =>
        HallowController.requestHallowRank(reply =>
            UIMgr.instance.ShowUI("HallowsRankUI", JsonTree.Create("rank_list", reply)));

    protected override void Draw()
    {
        var ids = HallowController.getHallowIdsList();
        // Closes when the reply has no list or the config has no hallows, since ids[0] below needs
        // at least one.
        if (Args.GetObject("rank_list.list") is null || ids.Count == 0)
        {
            CloseUI();
            return;
        }
        m_selectedId = ids[0];
        // The first reply sits under rank_list because Show wrapped it; polled replies come bare.
        // Unwrapping here gives DrawHolders the same shape both times.
        DrawHolders(Args.SubTree("rank_list"));
        Poll(() => HallowController.requestHallowRank(WhileOpen(DrawHolders)));
    }

    private void DrawHolders(JsonTree holders)
    {
        m_holders = holders;
        List("list").Refill(HallowController.getHallowIdsList(), (row, id) =>
        {
            // Select finds the row to highlight by this name.
            row.Name = id;
            row.NeedInChildren<XHallowItem>().Show(id);
            row.GetWidget<Label>("label_key").Text = NameOf(id);
            row.GetWidget<Label>("label_num").Text = Text("word_Numbers", 1);
            row.GetWidget<Label>("label_ownner").Text = OwnerText(FindHolder(id));
            row.GetComponent<Button>().SetListener(() => Select(id));
        });
        Select(m_selectedId);
    }

    private static string OwnerText(JsonTree holder)
    {
        var crossWar = Player.GetCrossWarController();
        var kingdom = holder.GetInt("pos.k");
        var isWar = crossWar.isCrossWarTotalTime() && crossWar.isCrossWarTime();
        // During the war, a hallow held in a kingdom other than GetPreKid shows as being away. If
        // GetPreKid is 5, a holder in 7 is away, while 5, or 0 for no position, goes on to the
        // normal text.
        if (isWar && crossWar.GetPreKid() > 0 && kingdom > 0 && kingdom != crossWar.GetPreKid())
            return Text("owner_out");
        var tag = holder.GetString("g_n") is { Length: > 0 } name ? $"[{name}]" : "";
        // A hallow without a holder has an empty tree here, so it takes the same branch as an
        // empty owner.
        return $"[6CD14F]{Text("word_Owner")}[-]"
            + (holder.GetString("owner") == "" ? Text("Maincity_384") : Markup.Escape(tag + holder.GetString("u_n")));
    }

    private JsonTree FindHolder(string id) =>
        m_holders.GetSubJsonTreeList("list").Find(row => row.GetString("id") == id) ?? JsonTree.Empty;

    private void Select(string id)
    {
        m_selectedId = id;
        foreach (var row in List("list"))
            row.Object.SetActive("selectedBg", row.Object.Name == id);
        var holder = FindHolder(id);
        var (k, x, y) = (holder.GetInt("pos.k"), holder.GetInt("pos.x"), holder.GetInt("pos.y"));
        ShowLarge(id);
        SetActive("place", !holder.IsEmpty);
        SetText("label_pos", $"K:{k} X: {x} Y: {y}");
        OnTap("place", () => UIWorldMap.GoTo(k, x, y));
        SetText("label_buff", BuffText(id));
        SetText("label_effect_extra", SpecialEffectText(id));
        var ways = (Items.GetItemGetWayTip(id)?.Values ?? []).Select(way => Text($"get_way_{way}"));
        // Three cases: a held hallow shows a red note, one in unowned_list shows nothing, and any
        // other lists the ways to get it under a heading.
        SetText("label_des", !holder.IsEmpty ? $"[FF0000]{Text("Super_hallow_tips7")}[-]"
            : m_holders.GetStringList("unowned_list").Contains(id) ? ""
            : string.Join('\n', ways.Prepend(Text("Hallow_getway"))));
    }
}
