namespace Movra.Server;

internal sealed partial class Player
{
    /// <summary>0 without one. <see cref="Alliance.Admit"/> and <see cref="Alliance.Remove"/> change it.</summary>
    public long AllianceId
    {
        get => ServerData.Long("alliance");
        set
        {
            ServerData["alliance"] = value;
            Tx.Sql.Run("UPDATE lords SET alliance = @1 WHERE id = @0", Id, value);
            Tx.Cells.MarkChanged(Place);
        }
    }

    public Alliance? Alliance => Alliance.Find(Tx, AllianceId);

    /// <summary>Earned by helping; they stay his when he changes the alliance.</summary>
    public long AllianceCoins
    {
        get => ServerData.Long("alliance_coins");
        set => ServerData["alliance_coins"] = value;
    }

    public bool HasAlliance => AllianceId != 0;

    public Rank Rank => Alliance?.RankOf(Id) ?? Rank.None;
}
