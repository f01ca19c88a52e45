/*
 * Loads the ranking before the screen opens and then polls for it, drawing both replies with the
 * same Draw method. The other Draw overload fills one row. A player who is in the ranking sees his
 * own entry in "mrank"; otherwise the alliance name is shown.
 */
namespace Movra.Game;

/// <summary>Ranks the members of an alliance by power.</summary>
public class UIStrongestUnionPowerRank : XUnionUI
{
    private static readonly string[] s_medals = ["1st", "2nd", "3rd"];

    /// <param name="unionName">The name of the alliance, already escaped for labels.</param>
    public static void Show(string unionName, string gid) =>
        Union.GetUnionMemberRank(gid,
            reply => Open("StrongestUnionPowerRankUI", "unionName", unionName, "gid", gid, "data", reply));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Draw(e.ps.SubTree("data"));
        Poll(() => Union.GetUnionMemberRank(Args.GetString("gid"), WhileOpen(Draw)));
    }

    private void Draw(JsonTree data)
    {
        // Sorts by rank here, so the display doesn't depend on the order of the reply.
        var ranks = data.GetSubJsonTreeList("rank").OrderBy(static entry => entry.GetInt("rank")).ToList();
        var ownEntry = ranks.FindLast(static entry => entry.GetString("uidk") == Lord.uidk);
        xWidget<XList>("list").Refill(ranks, Draw);
        SetText("unionName", ownEntry is null ? Args.GetString("unionName") : "");
        SetActive("mrank", ownEntry is not null);
        if (ownEntry is null)
            return;
        SetText("mrank/name", UnionTexts.Escaped(ownEntry, "name"));
        SetText("mrank/rank", NameValue("island_myRank", ownEntry.GetInt("rank")));
    }

    private void Draw(SceneObject row, JsonTree entry)
    {
        var (rank, uidk) = (entry.GetInt("rank"), entry.GetString("uidk"));
        row.Name = uidk;
        // Rank 1 reads index 0, "1st". Rank 4 reads index 3, which is out of range, so the sprite
        // falls back to "null" and the label shows "No.4" instead.
        row.SetSprite("rankSp", s_medals.ElementAtOrDefault(rank - 1) ?? "null");
        row.SetText("no", rank > s_medals.Length ? $"No.{rank}" : "");
        DrawPortrait(row, "headbg", entry.GetString("head"));
        row.OnTap("headbg", () => ShowLord(uidk));
        row.SetText("name", UnionTexts.Escaped(entry, "name"));
        row.SetText("power", UnionTexts.FormatAmount(entry, "sword"));
    }
}
