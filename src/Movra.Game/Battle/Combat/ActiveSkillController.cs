/*
 * Tells callers that a skill should freeze, giving true whatever ID they pass.
 */
namespace Movra.Game;

/// <summary>Casts a unit's active skills.</summary>
public class ActiveSkillController : XBattleSmartBehaviour
{
    public bool IsShouldBeFreeze(string skillID) => true;

    public void UseActiveSkill()
    {
    }

    public void CheckAndUseActiveSkill()
    {
    }
}
