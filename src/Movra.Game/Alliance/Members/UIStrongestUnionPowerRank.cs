namespace Movra.Game;

/// <summary>The members of an alliance by power.</summary>
[RequiresChild("list", typeof(XList))]
[RequiresChild("mrank")]
public class UIStrongestUnionPowerRank : XUnionUI
{
    private static readonly string[] s_medals = ["1st", "2nd", "3rd"];

    /// <param name="unionName">Escaped already.</param>
    public static void Show(string unionName, string gid) =>
        Union.GetUnionMemberRank(gid, reply => Open("StrongestUnionPowerRankUI", "unionName", unionName, "data", reply));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var ranks = e.ps.GetSubJsonTreeList("data.rank").OrderBy(static entry => entry.GetInt("rank")).ToList();
        var own = ranks.FindLast(static entry => entry.GetString("uidk") == Lord.uidk);
        Fill(xWidget<XList>("list")!, ranks, Draw);
        SetText("unionName", own is null ? e.ps.GetString("unionName") : "");
        SetShown("mrank", own is not null);
        if (own is null)
            return;
        SetText("mrank/name", UnionTexts.Typed(own, "name"));
        SetText("mrank/rank", $"{Localization.Get("island_myRank")}: {own.GetInt("rank")}");
    }

    private void Draw(SceneObject row, JsonTree entry)
    {
        var (rank, uidk) = (entry.GetInt("rank"), entry.GetString("uidk"));
        row.Name = uidk;
        Part<Sprite>(row, "rankSp").SetSpriteName(s_medals.ElementAtOrDefault(rank - 1) ?? "null");
        SetText(row, "no", rank > s_medals.Length ? $"No.{rank}" : "");
        SetHead(row, "headbg", entry.GetString("head"));
        OnClick(row, "headbg", () => ShowLord(uidk));
        SetText(row, "name", UnionTexts.Typed(entry, "name"));
        SetText(row, "power", UnionTexts.Amount(entry, "sword"));
    }
}
