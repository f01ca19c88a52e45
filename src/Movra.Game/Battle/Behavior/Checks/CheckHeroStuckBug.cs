namespace Movra.Game;

/// <summary>
/// In the test battle, logs an error if a hero is in the air in a state that should keep it on the ground.
/// </summary>
public sealed class CheckHeroStuckBug : XActorBehaviour
{
    public float groundHeight { get; private set; }

    [Callable]
    public void CheckSuck()
    {
        var position = Object.GetPosition();
        groundHeight = GlobalManager.GetHeight(position.X, position.Z);
        var state = Object.GetBehaviorController().currentState;
        if (position.Y - groundHeight <= 1 || MayBeInTheAir(state))
            return;
        GlobalManager.LogError("stuck");
        GlobalManager.LogError(string.Create(CultureInfo.InvariantCulture,
            $"{Name} stuck{position:F2} current state:{state?.name} frameCount{Time.Frame} groundheight:{groundHeight}"));
    }

    private static bool MayBeInTheAir(XBehaviorState? state) => state is XCompositeState composite
        ? (composite.GetSubState("HitBack") ?? composite.GetSubState("HitFly")
            ?? composite.GetSubState("Bounce")) != null
        : state?.name is "Charge" or "LeanBackAndDizzy" or "CircleMove" or "GoAndBackMove" or "Happy" or "JumpAndAttack" or "Hidden"
            or "BlinkGoBack" or "TongXinYiTi";
}
