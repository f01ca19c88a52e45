namespace Movra.Game;

/// <summary>The chapters and levels of the campaign.</summary>
public class MainlineController : XActorBehaviour
{
    public bool isFirstLogin() => Object.GetPropController()!.GetInt("isFirstLogin") == 1;
}
