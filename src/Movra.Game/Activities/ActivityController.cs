namespace Movra.Game;

/// <summary>The list of activities.</summary>
public class ActivityController : XActorBehaviour
{
    /// <summary>What <see cref="GetState"/> answers when the alliance's activity is over.</summary>
    public const int Over = 2;

    /// <summary>How far the alliance's activity is: 0 tasks are done, 1 rewards are given, 2 over.</summary>
    public int GetState()
    {
        var now = TimeMgr.instance.GetTimeStamp();
        var store = Object.GetPropController()!;
        return now < store.GetInt("groupActivity.reward_time") ? 0 : now < store.GetInt("groupActivity.act_end_time") ? 1 : Over;
    }

    /// <summary>Delivers the player's task for his alliance.</summary>
    public void sendHttpCompleteTask(UIEventCallback? cb) =>
        GlobalManager.requestMgr.Request("GroupActivityAction.completeTask", new JsonTree(), (_, _, _, reply) => cb?.Invoke(reply));
}
