namespace Movra.Game;

/// <summary>Builds the objects that the game's logic runs on: the main actor, the sides of a battle, units and effects.</summary>
public sealed partial class ObjectBuilder : XSmartBehaviour
{
    public static ObjectBuilder instance { get; private set; } = null!;

    internal static SceneObject Instantiate(Template template, SceneObject? parent, Vector3 pos, Quaternion orient)
    {
        var made = template.Instantiate();
        made.Transform.Position = pos;
        made.Transform.Rotation = orient;
        if (parent != null)
            SceneObjectEx.SetParent(made, parent, resetLocal: pos == Vector3.Zero && orient == Quaternion.Identity);
        return made;
    }

    protected override void OnCreated() => instance = this;
}
