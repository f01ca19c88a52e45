using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

/// <summary>
/// Merges the shapes of a template into meshes when it is loaded, so that a house of fifty shapes is one object with
/// one mesh that all its copies share. What code may want to find or move keeps a mesh of its own: objects with a name,
/// a tag, a layer or components, and hidden ones.
/// </summary>
internal static class ModelBaker
{
    /// <summary>
    /// In a tiny figure, shapes whose outline covers less than these square units are left out, or get no ink.
    /// </summary>
    private const float MinVisibleArea = 0.02f, MinOutlinedArea = 0.12f;

    private static readonly ComponentSettings.Setting s_mesh = ComponentSettings.Of(typeof(MeshRenderer))
        .Find(nameof(MeshRenderer.Mesh))!;
    private static readonly ComponentSettings.Setting s_shader =
        ComponentSettings.Of(typeof(MeshRenderer)).Find(nameof(MeshRenderer.ShaderName))!;
    private static readonly ComponentSettings.Setting s_castsShadow =
        ComponentSettings.Of(typeof(MeshRenderer)).Find(nameof(MeshRenderer.CastsShadow))!;
    private static readonly ComponentSettings.Setting s_isDynamic =
        ComponentSettings.Of(typeof(MeshRenderer)).Find(nameof(MeshRenderer.IsDynamic))!;

    private static readonly Matrix4x4 s_mirror = Matrix4x4.CreateScale(-1, 1, 1);

    public static void Bake(TemplateNode root)
    {
        if (!HasShapes(root))
            return;
        // A scene's own node is never made: its top objects each stand for themselves.
        if (root.IsWrapper)
            root.Children.ForEach(c => BakeOne(c, moves: false));
        else
            BakeOne(root, moves: false);
    }

    /// <summary>The shape of a whole model as it was loaded.</summary>
    public static Mesh? MeshOf(Template model)
    {
        var builder = new MeshBuilder();
        Add(model.Root, Matrix4x4.Identity);
        return builder.IsEmpty ? null : builder.ToMesh();

        void Add(TemplateNode node, in Matrix4x4 place)
        {
            builder.Matrix = place;
            foreach (var component in node.Components)
                if (component.Type == typeof(MeshRenderer) && component.Find(s_mesh)?.Make(default) is Mesh mesh)
                    builder.Add(mesh);
            foreach (var child in node.Children)
                Add(child, PlaceOf(child) * place);
        }
    }

    private static bool HasShapes(TemplateNode node) =>
        node.Components.Exists(IsShape) || node.Children.Exists(HasShapes);

    /// <param name="moves">It hangs on a joint: a shadow that comes and goes with each rest would only disturb.</param>
    private static void BakeOne(TemplateNode node, bool moves)
    {
        moves |= node.Components.Exists(c => c.Type == typeof(Joint));
        var isRestless = IsBelow<Dynamic>(node);
        var groups = new OrderedDictionary<(string Shader, bool IsRestless), List<Placed>>();
        Take(node, Matrix4x4.Identity, s_mirror, groups, moves);
        foreach (var ((shader, _), shapes) in groups)
            foreach (var mesh in Meshes(shapes, shader == Toon.Solid))
            {
                var renderer = node.Add(typeof(MeshRenderer));
                renderer.Set(s_mesh, new ConstantValue(mesh));
                renderer.Set(s_shader, new ConstantValue(shader));
                if (moves)
                    renderer.Set(s_castsShadow, new ConstantValue(false));
                if (isRestless)
                    renderer.Set(s_isDynamic, new ConstantValue(true));
            }
    }

    private static Mesh[] Meshes(List<Placed> shapes, bool isToon)
    {
        var builder = Build(new MeshBuilder(), shapes, isToon);
        if (!isToon)
            return [.. builder.ToPieces()];
        var mesh = builder.ToMesh();
        mesh.LowDetail =
            new Lazy<Mesh>(() => Build(new MeshBuilder { Detail = LevelOfDetail.Low }, shapes, isToon).ToMesh());
        mesh.LowestDetail =
            new Lazy<Mesh>(() => Build(new MeshBuilder { Detail = LevelOfDetail.Lowest }, shapes, isToon).ToMesh());
        return [mesh];
    }

    private static MeshBuilder Build(MeshBuilder builder, List<Placed> shapes, bool isToon)
    {
        foreach (var (shape, place, mirrored) in shapes)
        {
            try
            {
                var start = builder.End;
                shape.AddTo(builder, place);
                var area = builder.Detail == LevelOfDetail.Lowest
                    ? LargestSide(builder.SizeSince(start)) : float.MaxValue;
                if (area < MinVisibleArea)
                {
                    builder.Undo(start);
                    continue;
                }
                if (shape.Mirror)
                    shape.AddTo(builder, mirrored);
                if (isToon && shape.Ink && area >= MinOutlinedArea)
                    builder.AddOutline(start);
            }
            catch (Exception e)
            {
                Log.Exception(e, shape.GetType().Name);
            }
        }
        return builder;
    }

    private static float LargestSide(Vector3 size) => Math.Max(size.X * size.Y, Math.Max(size.X, size.Y) * size.Z);

    /// <summary>Moves the shapes of a node, and of what merges with it, into the meshes of the object above.</summary>
    private static void Take(
        TemplateNode node, in Matrix4x4 place, in Matrix4x4 mirrored,
        OrderedDictionary<(string, bool), List<Placed>> groups, bool moves)
    {
        for (var i = 0; i < node.Components.Count; i++)
        {
            if (!IsShape(node.Components[i]))
                continue;
            var shape = (Shape)Activator.CreateInstance(node.Components[i].Type)!;
            node.Components[i].Apply(shape, default);
            node.Components.RemoveAt(i--);
            var key = (shape.Shader == "Lit" && IsBelow<Toon>(node) ? Toon.Solid : shape.Shader, shape.IsDynamic);
            if (!groups.TryGetValue(key, out var group))
                groups.Add(key, group = []);
            group.Add(new Placed(shape, place, mirrored));
        }
        for (var i = 0; i < node.Children.Count; i++)
        {
            var child = node.Children[i];
            if (!Merges(child))
            {
                BakeOne(child, moves);
                continue;
            }
            Take(child, PlaceOf(child) * place, PlaceOf(child) * s_mirror * place, groups, moves);
            if (child.Children.Count == 0)
                node.Children.RemoveAt(i--);
        }
    }

    private static bool Merges(TemplateNode node) =>
        node is { HasOwnName: false, Active: true, Layer: null, Tag: "" } && node.Components.TrueForAll(IsShape);

    private static bool IsBelow<T>(TemplateNode? node) =>
        node != null && (node.Components.Exists(c => c.Type == typeof(T)) || IsBelow<T>(node.Parent));

    private static bool IsShape(TemplateComponent component) => component.Type.IsSubclassOf(typeof(Shape));

    private static Matrix4x4 PlaceOf(TemplateNode node)
    {
        var place = Matrix4x4.CreateScale(node.Scale) * Matrix4x4.CreateFromQuaternion(node.Rotation);
        place.Translation = node.Position;
        return place;
    }

    private sealed record Placed(Shape Shape, Matrix4x4 Place, Matrix4x4 Mirrored);
}
