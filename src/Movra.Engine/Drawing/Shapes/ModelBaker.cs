using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

/// <summary>
/// Merges the shapes of a template when it is loaded. A house of fifty shapes becomes one object with one mesh, which
/// all its copies share. Objects that code may look for or move keep their own mesh: those with a name, tag, layer or
/// component, and hidden ones.
/// </summary>
internal static class ModelBaker
{
    /// <summary>
    /// Areas in square units. At the lowest level of detail, smaller shapes are left out or have no outline.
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
        // The root node of a scene is never created, so each of its children is merged separately.
        if (root.IsWrapper)
            root.Children.ForEach(c => BakeNode(c, isBelowJoint: false));
        else
            BakeNode(root, isBelowJoint: false);
    }

    /// <summary>Returns all shapes of a model as one mesh, in the positions that they have when it is loaded.</summary>
    public static Mesh? MeshOf(Template model)
    {
        var builder = new MeshBuilder();
        Add(model.Root, Matrix4x4.Identity);
        return builder.IsEmpty ? null : builder.ToMesh();

        void Add(TemplateNode node, in Matrix4x4 matrix)
        {
            builder.Matrix = matrix;
            foreach (var component in node.Components)
                if (component.Type == typeof(MeshRenderer) && component.Find(s_mesh)?.CreateValue(default) is Mesh mesh)
                    builder.Add(mesh);
            foreach (var child in node.Children)
                Add(child, MatrixOf(child) * matrix);
        }
    }

    private static bool HasShapes(TemplateNode node) =>
        node.Components.Exists(IsShape) || node.Children.Exists(HasShapes);

    /// <param name="isBelowJoint">Whether an ancestor of the node is a joint. The node's mesh then casts no shadow,
    /// because the shadow would only be visible while the joint rests.</param>
    private static void BakeNode(TemplateNode node, bool isBelowJoint)
    {
        isBelowJoint |= node.Components.Exists(c => c.Type == typeof(Joint));
        var isDynamic = IsBelow<Dynamic>(node);
        var groups = new OrderedDictionary<(string Shader, bool IsDynamic), List<PlacedShape>>();
        CollectShapes(node, Matrix4x4.Identity, s_mirror, groups, isBelowJoint);
        foreach (var ((shader, _), shapes) in groups)
            foreach (var mesh in CreateMeshes(shapes, shader == Toon.SolidShader))
            {
                var renderer = node.Add(typeof(MeshRenderer));
                renderer.Set(s_mesh, new ConstantValue(mesh));
                renderer.Set(s_shader, new ConstantValue(shader));
                if (isBelowJoint)
                    renderer.Set(s_castsShadow, new ConstantValue(false));
                if (isDynamic)
                    renderer.Set(s_isDynamic, new ConstantValue(true));
            }
    }

    private static Mesh[] CreateMeshes(List<PlacedShape> shapes, bool isToon)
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

    private static MeshBuilder Build(MeshBuilder builder, List<PlacedShape> shapes, bool isToon)
    {
        foreach (var (shape, matrix, mirrored) in shapes)
        {
            try
            {
                var start = builder.End;
                shape.AddTo(builder, matrix);
                var area = builder.Detail == LevelOfDetail.Lowest
                    ? LargestFaceArea(builder.MeasureSince(start)) : float.MaxValue;
                if (area < MinVisibleArea)
                {
                    builder.RemoveSince(start);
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

    private static float LargestFaceArea(Vector3 size) => Math.Max(size.X * size.Y, Math.Max(size.X, size.Y) * size.Z);

    /// <summary>
    /// Moves the shapes of a node, and of children that can be merged with it, into groups for its meshes. All other
    /// children are merged separately.
    /// </summary>
    private static void CollectShapes(
        TemplateNode node, in Matrix4x4 matrix, in Matrix4x4 mirrored,
        OrderedDictionary<(string, bool), List<PlacedShape>> groups, bool isBelowJoint)
    {
        for (var i = 0; i < node.Components.Count; i++)
        {
            if (!IsShape(node.Components[i]))
                continue;
            var shape = (Shape)Activator.CreateInstance(node.Components[i].Type)!;
            node.Components[i].Apply(shape, default);
            node.Components.RemoveAt(i--);
            var key = (shape.Shader == "Lit" && IsBelow<Toon>(node) ? Toon.SolidShader : shape.Shader, shape.IsDynamic);
            if (!groups.TryGetValue(key, out var group))
                groups.Add(key, group = []);
            group.Add(new PlacedShape(shape, matrix, mirrored));
        }
        for (var i = 0; i < node.Children.Count; i++)
        {
            var child = node.Children[i];
            if (!CanMerge(child))
            {
                BakeNode(child, isBelowJoint);
                continue;
            }
            CollectShapes(child, MatrixOf(child) * matrix, MatrixOf(child) * s_mirror * matrix, groups, isBelowJoint);
            if (child.Children.Count == 0)
                node.Children.RemoveAt(i--);
        }
    }

    private static bool CanMerge(TemplateNode node) =>
        node is { HasOwnName: false, Active: true, Layer: null, Tag: "" } && node.Components.TrueForAll(IsShape);

    private static bool IsBelow<T>(TemplateNode? node) =>
        node != null && (node.Components.Exists(c => c.Type == typeof(T)) || IsBelow<T>(node.Parent));

    private static bool IsShape(TemplateComponent component) => component.Type.IsSubclassOf(typeof(Shape));

    private static Matrix4x4 MatrixOf(TemplateNode node)
    {
        var matrix = Matrix4x4.CreateScale(node.Scale) * Matrix4x4.CreateFromQuaternion(node.Rotation);
        matrix.Translation = node.Position;
        return matrix;
    }

    private sealed record PlacedShape(Shape Shape, Matrix4x4 Matrix, Matrix4x4 MirroredMatrix);
}
