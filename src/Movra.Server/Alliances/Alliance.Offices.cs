using System.Text.Json.Nodes;

namespace Movra.Server;

// Offices: the titles of officers (members with the rank R4), and the seats that are reserved for officers who have
// left.
internal sealed partial class Alliance
{
    /// <summary>
    /// Maps the ids of lords with a reserved seat to the time when the reservation ends. Expired reservations are
    /// removed.
    /// </summary>
    public JsonObject ReservedSeats
    {
        get
        {
            var reservations = Data.GetOrAdd("kept");
            foreach (var (lord, _) in reservations.Amounts().Where(seat => seat.Amount <= Tx.Now).ToList())
                reservations.Remove(lord);
            return reservations;
        }
    }

    private JsonNode Rules => Tx.Tables["kelda_rule"];

    public int TitleOf(long member) => Data.Int($"seats.{member}.title");

    public LordSummary? HolderOf(int title) => Members.Find(member => TitleOf(member.Id) == title);

    /// <summary>Returns when the title can be given again; 0 if it can be given now.</summary>
    public long TitleLockedUntil(int title) => Data.Long($"titles.{title}") is var end && end > Tx.Now ? end : 0;

    /// <param name="title">The new title; 0 takes the member's title away.</param>
    public void SetTitle(long member, int title)
    {
        MemberData(member)["title"] = title;
        if (title != 0)
            Data.Set($"titles.{title}", Tx.Now + Rules.Long("union_title_cd"));
        var officer = Tx.GetPlayer(member);
        officer.Recalculate();
        NotifyChangeBy(member);
        if (title != 0)
            Announce(TitleNotice, ("str", officer.Name), ("group_title_id", $"{title}"));
    }

    /// <summary>Reserves a member's seat; called before he leaves. Does nothing for a member without a title.</summary>
    public void ReserveSeat(long member)
    {
        if (TitleOf(member) != 0)
            ReservedSeats[$"{member}"] = Tx.Now + Rules.Long("union_seat_time");
    }

    /// <summary>
    /// If there are more officers and reservations than seats, cancels the reservation that would expire first.
    /// </summary>
    private void FreeSeatIfNeeded()
    {
        if (ReservedSeats is { Count: > 0 } reservations
            && Members.Count(member => RankOf(member.Id) == AllianceRank.R4)
                + reservations.Count > Tx.Tables["union"].Int(
                $"member.{(int)AllianceRank.R4}"))
            reservations.Remove(reservations.Amounts().MinBy(seat => seat.Amount).Id);
    }
}
