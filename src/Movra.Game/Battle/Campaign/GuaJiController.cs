namespace Movra.Game;

/// <summary>What is earned while idle.</summary>
public class GuaJiController : XActorBehaviour
{
    /// <summary>Since when the earnings have been left alone, in server seconds.</summary>
    public int hangUpTime => Object.GetPropController()!.GetInt("dungeonView.gj_start_time", TimeMgr.instance.LoginTime);
}
