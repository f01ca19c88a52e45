namespace Movra.Game;

/// <summary>The picture of a kingdom's map, laid on the globe around its object's backward axis.</summary>
public sealed class GlobeLand : Component
{
    private const int Rings = 6, Spokes = 24;
    private const float Lift = 1.004f;

    // The islets in the corners of a map's picture: their middles, and how much of the picture lies around them.
    private const float IsletReach = 0.068f;
    private static readonly Vector2[] s_islets = [new(0.095f, 0.92f), new(0.92f, 0.92f), new(0.085f, 0.075f),
        new(0.915f, 0.07f)];

    /// <param name="reach">The angle from its middle to its edge, in radians.</param>
    /// <param name="islet">Shows only that islet of the map.</param>
    public void Show(string map, float reach, int? islet)
    {
        var (middle, span) = islet is { } corner
            ? (s_islets[corner % s_islets.Length], IsletReach)
            : (new Vector2(0.5f), 0.5f);
        var (vertices, triangles) = (new List<MeshVertex>(), new List<int>());
        for (var ring = 0; ring <= Rings; ring++)
            for (var spoke = 0; spoke < Spokes; spoke++)
            {
                var share = (float)ring / Rings;
                var outwards = new Vector2(MathF.Cos(MathF.Tau * spoke / Spokes),
                    MathF.Sin(MathF.Tau * spoke / Spokes));
                var (sin, cos) = MathF.SinCos(share * reach * (islet is null ? 1 : 0.5f));
                var normal = new Vector3(sin * outwards, -cos);
                vertices.Add(new MeshVertex(Lift * PreviewerEarth.Radius * normal, normal, uint.MaxValue,
                    middle + share * span * outwards));
                var (here, next) = (ring * Spokes + spoke, ring * Spokes + (spoke + 1) % Spokes);
                if (ring < Rings)
                    triangles.AddRange(here, next + Spokes, here + Spokes, here, next, next + Spokes);
            }
        var renderer = Object.AddComponent<MeshRenderer>();
        renderer.Mesh = new Mesh([.. vertices], [.. triangles]);
        renderer.CastsShadow = false;
        renderer.Material = new Material(
            "Unlit/Texture") { MainTexture = ResourceManager.Load<Texture>("texture/map/" + map) };
    }

    protected override void OnDestroyed()
    {
        if (Object.GetComponent<MeshRenderer>()?.Mesh is { } mesh)
            Destroy(mesh);
    }
}
