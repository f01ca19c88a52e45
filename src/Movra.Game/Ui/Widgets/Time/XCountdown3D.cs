namespace Movra.Game;

/// <summary>A countdown whose text stands in the scene.</summary>
public sealed class XCountdown3D : XCountdown
{
    protected override string defaultColor => "FFE5C4";

    protected override void Show(string text)
    {
        if (Object.GetComponent<TextMesh>() is { } mesh)
            mesh.Text = text;
    }

    protected override IHasColor? FindTinted() => Object.GetComponent<TextMesh>();
}
