namespace Movra.Server;

internal sealed partial class Player
{
    /// <summary>
    /// The id of the player's alliance; 0 for none. Only <see cref="Alliance.Admit"/>, <see cref="Alliance.Remove"/>
    /// and <see cref="Alliance.Dissolve"/> change it.
    /// </summary>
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

    /// <summary>
    /// The coins that the player has earned in alliances and not yet spent. He keeps them when he leaves an alliance.
    /// </summary>
    public long AllianceCoins
    {
        get => ServerData.Long("alliance_coins");
        set => ServerData["alliance_coins"] = value;
    }

    public bool HasAlliance => AllianceId != 0;

    public AllianceRank AllianceRank => Alliance?.RankOf(Id) ?? AllianceRank.None;
}
