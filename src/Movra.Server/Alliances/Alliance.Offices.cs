using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>The titles of officers, and the seats that are kept for those who held one when they left.</summary>
internal sealed partial class Alliance
{
    /// <summary>Until when a seat is kept, by the lord's id.</summary>
    public JsonObject KeptSeats
    {
        get
        {
            var kept = Data.GetOrAdd("kept");
            foreach (var (lord, _) in kept.Amounts().Where(seat => seat.Amount <= Tx.Now).ToList())
                kept.Remove(lord);
            return kept;
        }
    }

    private JsonNode Rules => Tx.Tables["kelda_rule"];

    public int TitleOf(long member) => Data.Int($"seats.{member}.title");

    public LordSummary? HolderOf(int title) => Members.Find(member => TitleOf(member.Id) == title);

    /// <summary>Until then the title can't be given again; 0 when it can.</summary>
    public long TitleBoundUntil(int title) => Data.Long($"titles.{title}") is var end && end > Tx.Now ? end : 0;

    /// <param name="title">0 takes his title away.</param>
    public void SetTitle(long member, int title)
    {
        MemberData(member)["title"] = title;
        if (title != 0)
            Data.Set($"titles.{title}", Tx.Now + Rules.Long("union_title_cd"));
        var officer = Tx.PlayerOf(member);
        officer.Recalculate();
        TellChangeBy(member);
        if (title != 0)
            Announce(TitleNotice, ("str", officer.Name), ("group_title_id", $"{title}"));
    }

    /// <summary>To be called before he leaves; does nothing for a member without a title.</summary>
    public void KeepSeat(long member)
    {
        if (TitleOf(member) != 0)
            KeptSeats[$"{member}"] = Tx.Now + Rules.Long("union_seat_time");
    }

    /// <summary>A new officer takes the kept seat that would end first, when there is no other.</summary>
    private void FreeSeatIfNeeded()
    {
        if (KeptSeats is { Count: > 0 } kept
            && Members.Count(member => RankOf(member.Id) == Rank.R4) + kept.Count > Tx.Tables["union"].Int(
                $"member.{(int)Rank.R4}"))
            kept.Remove(kept.Amounts().MinBy(seat => seat.Amount).Id);
    }
}
