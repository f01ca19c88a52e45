using Movra.Engine.Drawing.Shapes;

namespace Movra.Game;

public abstract partial class ClipPlayer
{
    public const string ATTACH_HIT_POINT_NAME = "Attach_HitPoint";
    public const string ATTACH_TOP_NAME = "Attach_Top";
    public const string ATTACH_BOTTOM_NAME = "Attach_Bottom";
    public const string ATTACH_CENTER_NAME = "Attach_Center";

    private const float DefaultHeight = 1.8f;

    private readonly Dictionary<string, SceneObject> m_attachs = [];

    public SceneObject attach_hitpoint => CheckFindAttach(ATTACH_HIT_POINT_NAME)!;

    public SceneObject attach_top => CheckFindAttach(ATTACH_TOP_NAME)!;

    public SceneObject attach_bottom => CheckFindAttach(ATTACH_BOTTOM_NAME)!;

    private float Height => m_propCtrl.GetFloat("scale", 1) * DefaultHeight;

    public SceneObject? CheckFindAttach(ATTACH_POINT ap) => CheckFindAttach(ap.ToString());

    /// <summary>
    /// Returns a node of the model. Logs a missing node and returns the node at the unit's feet instead.
    /// </summary>
    public SceneObject? CheckFindAttach(string name)
    {
        if (m_attachs.TryGetValue(name, out var known) && known != null)
            return known;
        if (name.Length > 0 && Object.FindSubObjectRecursive(name) is { } found)
            return m_attachs[name] = found;
        GlobalManager.LogError($"fail to find attach {name},{m_propCtrl.GetString("id")}");
        return Object.FindSubObjectRecursive(ATTACH_BOTTOM_NAME);
    }

    /// <summary>
    /// Returns a node's position for the battle rules. For a node on a joint, this is the unit's chest, because joints
    /// only move while the model is drawn.
    /// </summary>
    public Vector3 DeterministicPosition(SceneObject bone) =>
        bone.GetComponentInParent<Joint>() == null
            ? bone.GetPosition()
            : Object.GetPosition() + Vector3.UnitY * (Height * 2 / 3);

    public void ClearAttachCache() => m_attachs.Clear();

    /// <summary>Creates the standard attachment nodes that the model lacks.</summary>
    public void InitAttachPoints()
    {
        EnsureNode(ATTACH_TOP_NAME, Height);
        EnsureNode(ATTACH_HIT_POINT_NAME, (Height + Height) / 3);
        EnsureNode(ATTACH_BOTTOM_NAME, 0.1f);
        EnsureNode(ATTACH_CENTER_NAME, Height * 0.5f);

        void EnsureNode(string name, float height)
        {
            if (Object.FindSubObjectRecursive(name) == null)
                GlobalManager.CreateEmptyObject(Object, name)
                    .SetPosition(Object.GetPosition() + Vector3.UnitY * height);
        }
    }
}
