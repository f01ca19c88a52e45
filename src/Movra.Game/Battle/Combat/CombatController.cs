namespace Movra.Game;

/// <summary>A unit's combat values, health and skills.</summary>
public class CombatController : XBattleSmartBehaviour
{
    public float GetRage() => Object.GetPropController()!.GetFloat("rage");

    public float GetMaxRage() => Object.GetPropController()!.GetFloat("max_rage");

    public string camp => SceneObjectEx.CampOf(Object);

    public int GetHP() => 0;

    public int GetMaxHP() => 0;

    public JsonTree GetCombatProps() => JsonTree.Empty;

    public void SetCamp(string camp)
    {
    }

    public void StartStateSkill()
    {
    }
}
