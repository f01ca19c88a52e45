namespace Movra.Game;

/// <summary>
/// A picture that covers the whole window without distortion. Narrow windows show its variant "NAME_pad" instead, if
/// there is one.
/// </summary>
public sealed class AutoFillScreenTexture : Picture
{
    private const float MaxPadAspect = 1.4f;

    public void SetTexture(Texture texture)
    {
        Texture = texture;
        Adjust();
    }

    public void Adjust()
    {
        if (Texture is not { Height: > 0 } texture || UIRoot.Current is not { } root)
            return;
        var size = root.WindowSize;
        var aspect = (float)texture.Width / texture.Height;
        if (size.X / size.Y > aspect)
            (Width, Height) = ((int)size.X, (int)MathF.Round((int)size.X / aspect));
        else if (size.X / size.Y < MaxPadAspect && FindPadVariant(texture) is { } pad)
            (Texture, Width, Height) = (pad, (int)size.X, (int)size.Y);
        else
            (Width, Height) = ((int)MathF.Round(aspect * (int)size.Y), (int)size.Y);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Adjust();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (UIRoot.Current is { } root)
            root.Resized += Adjust;
    }

    protected override void OnDisabled()
    {
        if (UIRoot.Current is { } root)
            root.Resized -= Adjust;
        base.OnDisabled();
    }

    // Looks for the file first, because most pictures have no such variant and LoadTexture would report an error.
    private static Texture? FindPadVariant(Texture texture) =>
        AssetStore.Current.Read($"{texture.Name}_pad.png") is null
            ? null
            : ResourceManager.LoadTexture(texture.Name + "_pad");
}
