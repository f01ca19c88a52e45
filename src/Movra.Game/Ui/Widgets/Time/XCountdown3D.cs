namespace Movra.Game;

/// <summary>A countdown on a text in the 3D scene.</summary>
public sealed class XCountdown3D : XCountdown
{
    protected override string defaultColor => "FFE5C4";

    protected override void Show(string text)
    {
        if (Object.GetComponent<TextMesh>() is { } mesh)
            mesh.Text = text;
    }

    protected override IHasColor? FindColoredText() => Object.GetComponent<TextMesh>();
}
