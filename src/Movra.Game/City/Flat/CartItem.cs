namespace Movra.Game;

/// <summary>The cart that brings a compensation into the flat city.</summary>
public sealed class CartItem : XUIBehaviour
{
    private const float RollSeconds = 10;

    private static readonly Vector3 s_far = new(271, -180, 0);

    private SceneObject Cart => xSubObject("Cart");

    public void ShowCart()
    {
        HideCart();
        var wheels = Cart.Need<SpriteAnimation>();
        wheels.Play();
        Cart.Transform.LocalPosition = s_far;
        Tween.LocalPosition(Cart, Vector3.Zero, RollSeconds).Then(wheels.Pause);
    }

    /// <summary>It stops where it is.</summary>
    public void HideCart() => Tween.StopAll(Cart);

    public void SetClickListener(Action cb) => Cart.SetListener(cb);
}
