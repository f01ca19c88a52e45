namespace Movra.Server;

internal sealed partial class Player
{
    /// <summary>0 without one. <see cref="Alliance.Admit"/> and <see cref="Alliance.Remove"/> change it.</summary>
    public long AllianceId
    {
        get => Own.Number("alliance");
        set
        {
            Own["alliance"] = value;
            Turn.Rows.Run("UPDATE lords SET alliance = @1 WHERE id = @0", Id, value);
            Turn.Cells.Touch(Place);
        }
    }

    public Alliance? Alliance => Alliance.Find(Turn, AllianceId);

    /// <summary>Earned by helping; they stay his when he changes the alliance.</summary>
    public long AllianceCoins
    {
        get => Own.Number("alliance_coins");
        set => Own["alliance_coins"] = value;
    }

    public bool HasAlliance => AllianceId != 0;

    public Rank Rank => Alliance?.RankOf(Id) ?? Rank.None;
}
