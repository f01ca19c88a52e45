namespace Movra.Game;

public sealed partial class ObjectBuilder
{
    /// <summary>Turns a model into a battle unit.</summary>
    private static void InitXObject(SceneObject master, SceneObject unit, JsonTree ps, Vector3 pos, Quaternion orient)
    {
        try
        {
            PlaceUnit(unit, ps);
            AddUnitComponents(unit, ps);
            GlobalManager.instance.currentBattleState?.AddHeroProp(ps);
            GlobalManager.instance.playbackRecorder.RecordCreateXViewObject(master, ps, pos, orient);
            StartBattleComponents(unit);
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e, ps);
        }
    }

    private static void AddUnitComponents(SceneObject unit, JsonTree ps)
    {
        AddStore(unit, ps);
        if (unit.GetComponentInChildren<Collider>() == null)
        {
            var collider = unit.AddComponent<SphereCollider>();
            collider.Center = new Vector3(0, ps.GetFloat("radius", 1), 0);
            collider.Radius = 1;
        }
        unit.CheckAddComponent<AudioSource>().PlayOnStart = false;
        unit.CheckAddComponent<Body>();
        if (ps.GetBool("avoidance"))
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

        var type = ps.GetString("type");
        if (type == "artifact")
            unit.AddComponent<ArtifactCombatController>();
        if (ps.GetBool("is_summon"))
            unit.AddComponent<SummonMonsterController>();
        if (type == "hero")
        {
            unit.AddComponent<RageController>();
            unit.AddComponent<CollectResController>();
            unit.AddComponent<ResPileController>();
        }
        AddKindComponents(unit, ps.GetString("monster_type"));
        unit.AddComponent<XObjectController>();
    }

    private static void AddKindComponents(SceneObject unit, string kind)
    {
        switch (kind)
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
                return;
        }
        // Makes other units walk around this one. Fences aren't obstacles, because units pass through their gates.
        ObstacleManager.AddObstacle(unit.GetComponentInChildren<Obstacle>());

        void Add<T>(string layer) where T : Component, new()
        {
            unit.AddComponent<T>();
            unit.Layer = Layers.Get(layer);
        }
    }

    /// <summary>Turns a model into a unit that replays a recorded battle.</summary>
    private static void InitXViewObject(SceneObject master, SceneObject unit, JsonTree ps, Vector3 pos,
        Quaternion orient)
    {
        PlaceUnit(unit, ps);
        unit.Name = Localization.Get(ps.GetString("name"));
        AddStore(unit, ps);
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
            shadow.Transform.LocalPosition = new Vector3(0, 0.05f, 0);
        }
        StartBattleComponents(unit);
    }

    internal static void PlaceUnit(SceneObject unit, JsonTree ps)
    {
        unit.SetParent(GlobalManager.sceneRoot);
        unit.SetScale(ps.GetFloat("scale", 1));
        unit.Tag = "XObject";
        unit.Layer = Layers.Get("XObject");
    }

    internal static void AddStore(SceneObject unit, JsonTree ps)
    {
        unit.CheckAddComponent<EventController>();
        var store = unit.CheckAddComponent<PropController>();
        store.m_jsonTree = ps;
        store.Start();
    }

    /// <summary>
    /// Starts the unit's battle components at once, so that none of them finds another one missing or half initialised.
    /// </summary>
    private static void StartBattleComponents(SceneObject unit)
    {
        var components = new List<XBattleSmartBehaviour>();
        unit.GetComponents(components);
        foreach (var component in components)
            component.Start();
        foreach (var component in components)
            component.OnLateStart();
    }
}
