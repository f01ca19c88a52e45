namespace Movra.Game;

/// <summary>Binds and switches accounts.</summary>
public class AccountController : XActorBehaviour
{
    private static readonly string[] s_platforms = ["GP", "FB", "GC", "AS", "PH"];

    /// <summary>Whether the player has bound an account by which he finds back to his city.</summary>
    public bool CheckAccountState() =>
        Object.GetPropController()?.GetSubJsonTree("binding_data.binding_data") is { } bindings && Array.Exists(s_platforms, platform => bindings.GetString(platform) != "");
}
