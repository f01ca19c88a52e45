/*
 * Builds the component set of a scene object for one of two uses: a live battle through
 * InitXObject or a replay through InitXViewObject. Both paths place the unit, fill its property
 * store and only then add the other components, which StartBattleComponents starts together at the
 * end. The JSON properties drive the choices on the live path, such as the extra controllers for
 * heroes, summons and monster types. The live path also reports the new unit to the battle state
 * and the playback recorder. Only the live path catches exceptions; on the replay path they reach
 * the caller.
 */
namespace Movra.Game;

public sealed partial class ObjectBuilder
{
    /// <summary>Turns a model into a battle unit.</summary>
    private static void InitXObject(SceneObject master, SceneObject unit, JsonTree properties, Vector3 pos,
        Quaternion rotation)
    {
        // A failure in one step skips the later ones: if adding components throws, the unit is
        // neither recorded nor started, and the caller sees no exception.
        try
        {
            PlaceUnit(unit, properties);
            AddUnitComponents(unit, properties);
            // Without a current battle state, this step is skipped and the build goes on.
            GlobalManager.instance.currentBattleState?.AddHeroProp(properties);
            // Comes before the start of the battle components, so that whatever their Start
            // methods record follows the creation of the unit.
            GlobalManager.instance.playbackRecorder.RecordCreateXViewObject(master, properties, pos, rotation);
            StartBattleComponents(unit);
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e, properties);
        }
    }

    /// <summary>
    /// Calls Start only on the store. The other components wait for StartBattleComponents, when the
    /// whole set is present.
    /// </summary>
    private static void AddUnitComponents(SceneObject unit, JsonTree properties)
    {
        AddStore(unit, properties);
        // Searches the children too, so a collider anywhere in the model prevents the default
        // sphere.
        if (unit.GetComponentInChildren<Collider>() == null)
        {
            var collider = unit.AddComponent<SphereCollider>();
            // Without a "radius" property the centre lies at height 1, so the sphere of radius 1
            // spans heights 0 to 2 above the unit's origin.
            collider.Center = new Vector3(0, properties.GetFloat("radius", 1), 0);
            collider.Radius = 1;
        }
        unit.CheckAddComponent<AudioSource>().PlaysOnStart = false;
        // Reuses a Body that the model already has. The plain AddComponent calls below make no
        // such check.
        unit.CheckAddComponent<Body>();
        if (properties.GetBool("avoidance"))
            unit.CheckAddComponent<BasicObstacleAvoidance>();
        unit.AddComponent<AnimationController>();
        unit.AddComponent<SkillAnimationController>();
        unit.AddComponent<MoveController>();
        unit.AddComponent<CombatController>();
        unit.AddComponent<ActiveSkillController>();
        unit.AddComponent<BehaviorController>();
        unit.AddComponent<SkillBehaviorController>();
        unit.AddComponent<PreloadController>();
        unit.AddComponent<ChargeController>();
        unit.AddComponent<AvatarController>();
        unit.AddComponent<EffectController>();
        unit.AddComponent<ItemBoxController>();
        unit.AddComponent<ModifierController>();

        var type = properties.GetString("type");
        if (type == "artifact")
            unit.AddComponent<ArtifactCombatController>();
        // Independent of the type, so a hero can be a summon as well, whereas "artifact" and
        // "hero" exclude each other.
        if (properties.GetBool("is_summon"))
            unit.AddComponent<SummonMonsterController>();
        if (type == "hero")
        {
            unit.AddComponent<RageController>();
            unit.AddComponent<CollectResController>();
            unit.AddComponent<ResPileController>();
        }
        AddMonsterTypeComponents(unit, properties.GetString("monster_type"));
        unit.AddComponent<XObjectController>();
    }

    /// <summary>
    /// An unknown monster type adds no controller and keeps the layer from PlaceUnit, but still
    /// reaches the obstacle registration.
    /// </summary>
    private static void AddMonsterTypeComponents(SceneObject unit, string monsterType)
    {
        switch (monsterType)
        {
            case "tree":
                Add<TreeController>("Tree");
                break;
            case "maize":
                Add<MaizeController>("Tree");
                break;
            case "stone":
                Add<StoneController>("Tree");
                break;
            case "tower":
                Add<TowerController>("Tower");
                break;
            case "fence":
                Add<FenceController>("Fence");
                // Returns instead of breaking, which bypasses the AddObstacle call after the
                // switch.
                return;
        }
        // Makes other units walk around this one, unless it is a fence.
        ObstacleManager.AddObstacle(unit.GetComponentInChildren<Obstacle>());

        // Replaces the "XObject" layer, so PlaceUnit has to run earlier.
        void Add<T>(string layer) where T : Component, new()
        {
            unit.AddComponent<T>();
            unit.Layer = Layers.Get(layer);
        }
    }

    /// <summary>Turns a model into a unit for the replay of a battle.</summary>
    private static void InitXViewObject(SceneObject master, SceneObject unit, JsonTree properties, Vector3 pos,
        Quaternion rotation)
    {
        PlaceUnit(unit, properties);
        unit.Name = Localization.Get(properties.GetString("name"));
        AddStore(unit, properties);
        unit.CheckAddComponent<AudioSource>();
        unit.CheckAddComponent<AnimationController>();
        unit.CheckAddComponent<BehaviorController>();
        unit.CheckAddComponent<MoveController>();
        unit.CheckAddComponent<BounceController>();
        unit.CheckAddComponent<HitFlyController>();
        unit.CheckAddComponent<JumpAndAttackController>();
        unit.CheckAddComponent<HitBackController>();
        unit.CheckAddComponent<FrozenController>();
        unit.CheckAddComponent<HiddenController>();
        unit.CheckAddComponent<PreloadController>();
        unit.CheckAddComponent<ChargeController>();
        unit.CheckAddComponent<CircleController>();
        unit.CheckAddComponent<LineController>();
        unit.CheckAddComponent<MaterialController>();
        unit.CheckAddComponent<AvatarController>();
        unit.CheckAddComponent<ItemBoxController>();
        unit.CheckAddComponent<XViewObjectController>();
        if (shadowAsset != null)
        {
            var shadow = shadowAsset.Instantiate();
            SceneObjectEx.SetParent(shadow, unit);
            // Set after parenting, so the offset counts from the unit: the shadow lies 0.05 above
            // its origin.
            shadow.Transform.LocalPosition = new Vector3(0, 0.05f, 0);
        }
        StartBattleComponents(unit);
    }

    /// <summary>
    /// A missing scale counts as 1. The layer is only a default: a "tree" unit moves from "XObject"
    /// to "Tree" afterwards.
    /// </summary>
    internal static void PlaceUnit(SceneObject unit, JsonTree properties)
    {
        unit.SetParent(GlobalManager.sceneRoot);
        unit.SetScale(properties.GetFloat("scale", 1));
        unit.Tag = "XObject";
        unit.Layer = Layers.Get("XObject");
    }

    /// <summary>
    /// Reuses an existing store but replaces its tree. The tree must be set before Start, which
    /// would otherwise run without these properties.
    /// </summary>
    internal static void AddStore(SceneObject unit, JsonTree properties)
    {
        unit.CheckAddComponent<EventController>();
        var store = unit.CheckAddComponent<PropController>();
        store.m_jsonTree = properties;
        store.Start();
    }

    /// <summary>
    /// Starts the unit's battle components at once, so that none of them finds another one missing or half initialised.
    /// </summary>
    private static void StartBattleComponents(SceneObject unit)
    {
        // Both passes use this one list, so a component that a Start method adds gets neither call
        // from here.
        var components = new List<XBattleSmartBehaviour>();
        unit.GetComponents(components);
        foreach (var component in components)
            component.Start();
        // A separate pass, so each OnLateStart can rely on the Start of all listed components
        // having finished.
        foreach (var component in components)
            component.OnLateStart();
    }
}
