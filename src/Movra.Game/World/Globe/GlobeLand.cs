namespace Movra.Game;

/// <summary>A kingdom on the globe: a picture of its map, curved like the globe's surface.</summary>
public sealed class GlobeLand : Component
{
    private const int Rings = 6, Spokes = 24;
    private const float SurfaceScale = 1.004f;

    // The islets in the corners of a map's picture: their radius and their centres, as fractions of the picture's size.
    private const float IsletRadius = 0.068f;
    private static readonly Vector2[] s_islets = [new(0.095f, 0.92f), new(0.92f, 0.92f), new(0.085f, 0.075f),
        new(0.915f, 0.07f)];

    /// <param name="landAngle">The angle between the land's centre and its edge, in radians.</param>
    /// <param name="isletIndex">The number of the islet to show instead of the whole map; null for the whole
    /// map.</param>
    public void Show(string textureName, float landAngle, int? isletIndex)
    {
        var (centre, radius) = isletIndex is { } index
            ? (s_islets[index % s_islets.Length], IsletRadius)
            : (new Vector2(0.5f), 0.5f);
        var (vertices, triangles) = (new List<MeshVertex>(), new List<int>());
        for (var ring = 0; ring <= Rings; ring++)
            for (var spoke = 0; spoke < Spokes; spoke++)
            {
                var fraction = (float)ring / Rings;
                var outwards = new Vector2(MathF.Cos(MathF.Tau * spoke / Spokes),
                    MathF.Sin(MathF.Tau * spoke / Spokes));
                var (sin, cos) = MathF.SinCos(fraction * landAngle * (isletIndex is null ? 1 : 0.5f));
                var normal = new Vector3(sin * outwards, -cos);
                vertices.Add(new MeshVertex(SurfaceScale * PreviewerEarth.Radius * normal, normal, uint.MaxValue,
                    centre + fraction * radius * outwards));
                var (here, next) = (ring * Spokes + spoke, ring * Spokes + (spoke + 1) % Spokes);
                if (ring < Rings)
                    triangles.AddRange(here, next + Spokes, here + Spokes, here, next, next + Spokes);
            }
        var renderer = Object.AddComponent<MeshRenderer>();
        renderer.Mesh = new Mesh([.. vertices], [.. triangles]);
        renderer.CastsShadow = false;
        renderer.Material = new Material(
            "Unlit/Texture") { MainTexture = ResourceManager.Load<Texture>("texture/map/" + textureName) };
    }

    protected override void OnDestroyed()
    {
        if (Object.GetComponent<MeshRenderer>()?.Mesh is { } mesh)
            Destroy(mesh);
    }
}
