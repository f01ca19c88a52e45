namespace Movra.Game;

/// <summary>Stretches a background a fixed number of units beyond its parent's edges.</summary>
public abstract class EdgeFitter(int sides, int bottom, int top) : XUIBehaviour
{
    protected override void OnStart()
    {
        base.OnStart();
        if (Object.Parent is null || Object.GetComponent<Sprite>() is not { } sprite)
            return;
        (sprite.Left, sprite.Right, sprite.Bottom, sprite.Top) = (-sides, -sides, -bottom, -top);
    }
}
