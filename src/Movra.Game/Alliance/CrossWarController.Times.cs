namespace Movra.Game;

// When the war is, and between whom.
public partial class CrossWarController
{
    private JsonTree View => Object.GetPropController()!.GetSubJsonTree("crossWarView") ?? JsonTree.Empty;

    /// <summary>The kingdom for which the player fights; 0 outside a war.</summary>
    public int GetPreKid() => View.GetInt("pre_kid");

    public void SetPreKid(int kid)
    {
        if (!View.IsEmpty)
            View.SetInt("pre_kid", kid);
    }

    public int GetOpenTime() => View.GetInt("open_time");

    public int GetEndTime() => View.GetInt("end_time");

    /// <summary>The kingdoms at war, the player's own first.</summary>
    public List<int> GetCrossWarKingdomList() => [.. View.GetIntList("pk_arr").OrderBy(kid => kid != GetPreKid())];

    /// <summary>Whether a war is being prepared, fought or wound up.</summary>
    public bool isCrossWarTotalTime() => TimeMgr.instance.GetTimeStamp() is var now
        && now >= View.GetInt("pre_time") && now < View.GetInt("total_end_time") && GetCrossWarKingdomList().Count > 1;
}
