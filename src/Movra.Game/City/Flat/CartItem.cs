namespace Movra.Game;

/// <summary>A cart that rolls onto the city's flat map when the player can collect a compensation.</summary>
public sealed class CartItem : XUIBehaviour
{
    private const float RollSeconds = 10;

    private static readonly Vector3 s_startPosition = new(271, -180, 0);

    private SceneObject Cart => xSubObject("Cart");

    public void ShowCart()
    {
        HideCart();
        var wheels = Cart.Need<SpriteAnimation>();
        wheels.Play();
        Cart.Transform.LocalPosition = s_startPosition;
        Tween.LocalPosition(Cart, Vector3.Zero, RollSeconds).Then(wheels.Pause);
    }

    /// <summary>Stops the cart where it is, but doesn't hide it.</summary>
    public void HideCart() => Tween.StopAll(Cart);

    public void SetClickListener(Action cb) => Cart.SetListener(cb);
}
