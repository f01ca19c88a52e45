namespace Movra.Game;

/// <summary>Tells which features are unlocked.</summary>
public class FeatureController : XActorBehaviour
{
    public bool CheckFeatureIsUnlock(string id) => true;
}
