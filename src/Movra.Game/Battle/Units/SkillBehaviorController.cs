namespace Movra.Game;

/// <summary>Runs what a unit's skill does.</summary>
public class SkillBehaviorController : XBattleSmartBehaviour
{
    public bool GotoState(string name, JsonTree? cfg) => false;

    public void Think()
    {
    }
}
