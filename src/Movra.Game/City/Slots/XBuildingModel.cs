namespace Movra.Game;

/// <summary>The 3D model of the building at a slot. The object's only child is named after the building type.</summary>
public sealed class XBuildingModel : XSmartBehaviour
{
    private const string ModelFolder = "models/building/";
    private const float HopHeight = 0.35f;
    private const float HopSeconds = 0.11f;
    private const float DropHeight = 10;
    private const float DropSeconds = 1;

    private readonly List<LevelPart> m_levelParts = [];
    private SceneObject? m_model;

    /// <summary>The building type that is shown, or an empty text for none.</summary>
    public string m_building_name { get; private set; } = "";

    /// <summary>Shows a building of the given type as it looks at the given level.</summary>
    public void Show(string buildingType, int level)
    {
        if (m_building_name != buildingType)
            ChangeModel(buildingType);
        foreach (var part in m_levelParts)
            part.Show(Math.Max(1, level));
    }

    /// <summary>Lets the building hop in response to a tap, unless it is still in the air.</summary>
    public void Hop()
    {
        if (Transform.LocalPosition.Y > 0)
            return;
        Tween.LocalPosition(Object, new Vector3(0, HopHeight, 0), HopSeconds).Ease(Easing.OutQuad)
            .Then(() => Tween.LocalPosition(Object, Vector3.Zero, HopSeconds).Ease(Easing.InQuad));
    }

    /// <summary>Lets a building, or what an empty slot shows instead, fall onto the slot from high above.</summary>
    public static void Drop(SceneObject model, Action onLanded)
    {
        Tween.StopAll(model);
        model.SetActive(true);
        model.Transform.LocalPosition = new Vector3(0, DropHeight, 0);
        Tween.LocalPosition(model, Vector3.Zero, DropSeconds).Ease(Easing.InExpo).Then(onLanded);
    }

    private void ChangeModel(string buildingType)
    {
        if (m_model != null)
            EngineObject.Destroy(m_model);
        m_model = null;
        m_building_name = buildingType;
        m_levelParts.Clear();
        if (buildingType.Length == 0)
            return;
        if (ResourceManager.Load<Template>(ModelFolder + buildingType) is not { } template)
        {
            Log.Error("there is no model of the building " + buildingType);
            return;
        }
        m_model = template.Instantiate(Object);
        m_model.Name = buildingType;
        m_levelParts.AddRange(m_model.GetComponentsInChildren<LevelPart>());
    }
}
