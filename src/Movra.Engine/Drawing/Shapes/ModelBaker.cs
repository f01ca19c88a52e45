using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

/// <summary>
/// Merges the shapes of a template into meshes when it is loaded, so that a house of fifty shapes is one object with one
/// mesh that all its copies share. What code may want to find or move keeps a mesh of its own: objects with a name, a tag,
/// a layer or components, and hidden ones.
/// </summary>
internal static class ModelBaker
{
    private static readonly ComponentSettings.Setting s_mesh = ComponentSettings.Of(typeof(MeshRenderer)).Find(nameof(MeshRenderer.Mesh))!;

    public static void Bake(TemplateNode root)
    {
        if (!HasShapes(root))
            return;
        // A scene's own node is never made: its top objects each stand for themselves.
        if (root.IsWrapper)
            root.Children.ForEach(BakeOne);
        else
            BakeOne(root);
    }

    /// <summary>The shape of a whole model as it was loaded.</summary>
    public static Mesh? MeshOf(Template model)
    {
        var builder = new MeshBuilder();
        Add(model.Root, Matrix4x4.Identity);
        return builder.IsEmpty ? null : builder.ToMesh();

        void Add(TemplateNode node, in Matrix4x4 place)
        {
            builder.Place = place;
            foreach (var component in node.Components)
                if (component.Type == typeof(MeshRenderer) && component.Find(s_mesh)?.Make(default) is Mesh mesh)
                    builder.Add(mesh);
            foreach (var child in node.Children)
                Add(child, PlaceOf(child) * place);
        }
    }

    private static bool HasShapes(TemplateNode node) => node.Components.Exists(IsShape) || node.Children.Exists(HasShapes);

    private static void BakeOne(TemplateNode node)
    {
        var (still, restless) = (new MeshBuilder(), new MeshBuilder());
        Take(node, Matrix4x4.Identity, still, restless);
        if (!still.IsEmpty)
            node.Add(typeof(MeshRenderer)).Set(s_mesh, new ConstantValue(still.ToMesh()));
        if (!restless.IsEmpty)
            node.Add(typeof(MeshRenderer)).Set(s_mesh, new ConstantValue(restless.ToMesh()));
    }

    /// <summary>Moves the shapes of a node, and of what merges with it, into the mesh of the object above.</summary>
    private static void Take(TemplateNode node, in Matrix4x4 place, MeshBuilder still, MeshBuilder restless)
    {
        for (var i = node.Components.Count - 1; i >= 0; i--)
        {
            if (!IsShape(node.Components[i]))
                continue;
            var shape = (Shape)Activator.CreateInstance(node.Components[i].Type)!;
            node.Components[i].Apply(shape, default);
            try
            {
                shape.AddTo(shape.IsRestless ? restless : still, place);
            }
            catch (Exception e)
            {
                Log.Exception(e, shape.GetType().Name);
            }
            node.Components.RemoveAt(i);
        }
        for (var i = 0; i < node.Children.Count; i++)
        {
            var child = node.Children[i];
            if (!Merges(child))
            {
                BakeOne(child);
                continue;
            }
            Take(child, PlaceOf(child) * place, still, restless);
            if (child.Children.Count == 0)
                node.Children.RemoveAt(i--);
        }
    }

    private static bool Merges(TemplateNode node) =>
        node is { Active: true, Layer: null, Tag: "" } && node.Components.TrueForAll(IsShape)
        && (node.Name is "object" or "part" || ComponentTypes.FindKind(node.Name) != null);

    private static bool IsShape(TemplateComponent component) => component.Type.IsSubclassOf(typeof(Shape));

    private static Matrix4x4 PlaceOf(TemplateNode node)
    {
        var place = Matrix4x4.CreateScale(node.Scale) * Matrix4x4.CreateFromQuaternion(node.Rotation);
        place.Translation = node.Position;
        return place;
    }
}
