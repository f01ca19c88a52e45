namespace Movra.Game;

/// <summary>The effects that lie on a unit.</summary>
public class EffectController : XBattleSmartBehaviour
{
    public int GetEffectCount(string id) => 0;
}
