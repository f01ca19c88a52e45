namespace Movra.Game;

/// <summary>The player's alliance.</summary>
public partial class ZubUnionController : XActorBehaviour
{
    /// <summary>The player's alliance; empty when he has none.</summary>
    public string gid => Object.GetPropController()!.GetString("group.gid");

    /// <summary>Whether the player's city stands on land of his alliance.</summary>
    public bool IsInUnionArea() => Object.GetPropController()!.GetInt("groupBuildView.inArea") == 1;

    /// <summary>The player's rank: 1, 6, 7, 8 and 9 for the leader; 0 without an alliance.</summary>
    public int status => Object.GetPropController()!.GetInt("group.status");

    public bool isJoinUnion => gid != "";

    public void JoinUnion(string union, UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request("GroupAction.join", JsonTree.Create("gid", union), (_, _, _, reply) => cb?.Invoke(reply));

    /// <summary>Whether a vote on the leader waits for the player.</summary>
    public bool IsShowImpeachVoteRedPoint() => false;

    /// <summary>The time between two moments in words, in the greatest unit that fits.</summary>
    public static string GetSecondsBetwenTo(DateTime from, DateTime to)
    {
        var seconds = XDateEx.GetSecondsBetween(from, to);
        var (key, count) = seconds switch
        {
            < 60 => ("clan_function_36", seconds),
            < 3600 => ("clan_function_37", seconds / 60),
            < 86400 => ("clan_function_38", seconds / 3600),
            _ => ("clan_function_39", seconds / 86400),
        };
        return string.Format(CultureInfo.InvariantCulture, Localization.Get(key), count);
    }
}
