namespace Movra.Game;

/// <summary>The building that stands at a slot. Its only child is named by the building's type.</summary>
public sealed class XBuildingModel : XSmartBehaviour
{
    private const string Models = "models/building/";
    private const float HopHeight = 0.35f;
    private const float HopSeconds = 0.11f;
    private const float DropHeight = 10;
    private const float DropSeconds = 1;

    private readonly List<LevelPart> m_parts = [];
    private SceneObject? m_model;

    /// <summary>The type code of what is shown; empty for nothing.</summary>
    public string m_building_name { get; private set; } = "";

    /// <summary>Shows a type as it looks at a level.</summary>
    public void Show(string build_id, int level)
    {
        if (m_building_name != build_id)
            Change(build_id);
        foreach (var part in m_parts)
            part.Show(Math.Max(1, level));
    }

    /// <summary>Jumps a little, as an answer to a tap; not while it is in the air.</summary>
    public void Hop()
    {
        if (Transform.LocalPosition.Y > 0)
            return;
        Tween.LocalPosition(Object, new Vector3(0, HopHeight, 0), HopSeconds).Ease(Easing.OutQuad)
            .Then(() => Tween.LocalPosition(Object, Vector3.Zero, HopSeconds).Ease(Easing.InQuad));
    }

    /// <summary>Falls onto its place from high above.</summary>
    public void Drop(Action landed)
    {
        Tween.StopAll(Object);
        Object.SetActive(true);
        Transform.LocalPosition = new Vector3(0, DropHeight, 0);
        Tween.LocalPosition(Object, Vector3.Zero, DropSeconds).Ease(Easing.InExpo).Then(landed);
    }

    private void Change(string build_id)
    {
        if (m_model != null)
            EngineObject.Destroy(m_model);
        m_model = null;
        m_building_name = build_id;
        m_parts.Clear();
        if (build_id.Length == 0)
            return;
        if (ResourceManager.Load<Template>(Models + build_id) is not { } template)
        {
            Log.Error("there is no model of the building " + build_id);
            return;
        }
        m_model = template.Instantiate(Object);
        m_model.Name = build_id;
        m_parts.AddRange(m_model.GetComponentsInChildren<LevelPart>());
    }
}
