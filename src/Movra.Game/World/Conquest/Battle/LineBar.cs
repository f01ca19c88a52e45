namespace Movra.Game;

/// <summary>A coloured band on the ground, with arrows that show its direction.</summary>
public sealed class LineBar : Component
{
    private const float ArrowGap = 1.5f;

    private Color? m_color;

    public void Stretch(Vector3 from, Vector3 to, Color color)
    {
        var length = Vector3.Distance(from, to);
        Transform.Position = from;
        if (length > 0.01f)
            Transform.LookAt(to);
        var (band, arrows) = (Object.Need("band"), Object.Need("arrows"));
        band.Transform.LocalScale = new Vector3(1, 1, Math.Max(length, 0.01f));
        var count = (int)(length / ArrowGap);
        while (arrows.ChildCount < count)
            arrows.Children[0].Clone(arrows);
        for (var i = 0; i < arrows.ChildCount; i++)
        {
            arrows.Children[i].SetActive(i < count);
            arrows.Children[i].Transform.LocalPosition = new Vector3(0, 0, (i + 0.6f) * ArrowGap);
        }
        if (m_color != color)
            EnumCTO.SetColor(band, color);
        m_color = color;
    }
}
