/*
 * Publishes itself through a static property on creation, so a newer manager replaces the older
 * one.
 */
namespace Movra.Game;

/// <summary>Runs the attacks under way.</summary>
public class AttackMgr : XBattleSmartBehaviour
{
    public static AttackMgr instance { get; private set; } = null!;

    public void ClearAllAttackObjects()
    {
    }

    protected override void OnCreated() => instance = this;
}
