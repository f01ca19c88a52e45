namespace Movra.Game;

/// <summary>A unit's combat values, health and skills.</summary>
public class CombatController : XBattleSmartBehaviour
{
    public float GetRage() => Object.GetPropController()!.GetFloat("rage");

    public float GetMaxRage() => Object.GetPropController()!.GetFloat("max_rage");
}
