namespace Movra.Game;

public sealed partial class ObjectBuilder
{
    private const int MaxTilt = 30;

    /// <summary>Creates a visual effect, or reuses one from the pool. Returns null if its type is unknown.</summary>
    public static SceneObject? CreateFxEffect(JsonTree parameters)
    {
        if (parameters.GetString("uid").Length == 0)
            parameters.SetString("uid", BattleLocalUIDGenerator.NextUID());
        GlobalManager.instance.playbackRecorder.RecordCreateFx(parameters);
        var id = parameters.GetString("fx_id");
        parameters.prototype ??= ConfigManager.GetConfig("fx", id);
        var type = parameters.GetString("type");
        var effect = EmptyObjectPool.instance.Allocate(GlobalManager.sceneRoot, type, Vector3.Zero,
            Quaternion.Identity, () =>
            {
                var created = new SceneObject(id, GlobalManager.sceneRoot);
                FxBuilder.instance.CreateFxObject(created, id, type);
                return created;
            });
        if (effect.GetComponent<FxEffect>() is not { } fx)
        {
            Log.Error("create fx error:" + id);
            EngineObject.Destroy(effect);
            return null;
        }
        FxBuilder.instance.AddFx(fx);
        fx.Init(parameters);
        foreach (var particles in effect.GetComponentsInChildren<ParticleSystem>())
            particles.Restart();
        return effect;
    }

    /// <summary>Ends a visual effect and returns its object to the pool.</summary>
    public static void DestroyFxEffect(FxEffect fx)
    {
        if (fx.State != FxEffect.STATE.INITED)
            return;
        if (!fx.IsSelfDestroy() && !IsProjectile(fx.fx_type))
            GlobalManager.instance.playbackRecorder.RecordDestroyFx(fx.uid);
        fx.FreeVisuals();
        fx.Dispose();
        FxBuilder.instance.RemoveFx(fx);
        EmptyObjectPool.instance.Free(fx.Object);

        static bool IsProjectile(string type) =>
            type.Contains("fly") || type.Contains("fall") || type.Contains("chainFly");
    }

    public static void DestroyFxEffect(string uid)
    {
        if (FxBuilder.instance.GetFxObj(uid) is { ActiveInHierarchy: true } effect)
            DestroyFxEffect(effect.Need<FxEffect>());
    }

    /// <summary>Creates a trigger that wakes a sleeping unit when an enemy comes near.</summary>
    public static SceneObject CreateSleepAlerter(SceneObject unit)
    {
        var alerter =
            new SceneObject("alerter", GlobalManager.sceneRoot) { Layer = Layers.Get("Trigger"), Tag = "Trigger" };
        var collider = alerter.AddComponent<SphereCollider>();
        collider.Center = unit.GetPosition();
        collider.Radius = 1.5f * unit.GetBehaviorController().behaviorCfg.GetFloat("alert_radius");
        collider.IsTrigger = true;
        alerter.CheckAddComponent<SleepAlerter>().alerter_object = unit;
        return alerter;
    }

    /// <summary>Places a gravestone on the terrain. Returns null where there is no terrain.</summary>
    public static SceneObject? CreateCorpse(Vector3 position)
    {
        try
        {
            var down = new Ray(position with { Y = 10 }, -Vector3.UnitY);
            if (GlobalManager.RaycastTerrain(down, out var hit) == null)
                return null;
            var hasGraphics = !BattleMgr.instance.isNoGraphics;
            var gravestone = ResourceObjectPool.instance.Allocate(
                GlobalManager.sceneRoot, hasGraphics ? MUBEI_RES : MUBEI_RES_SERVER, hit.Point, Quaternion.Identity);
            if (gravestone == null)
                return null;
            gravestone.Name = "corpse";
            gravestone.Tag = "Corpse";
            gravestone.Layer = Layers.Get("Corpse");
            if (hasGraphics && gravestone.Find("mubei_body") is { } body)
                body.Transform.LocalEulerAngles = new Vector3(Tilt(), Tilt(), Tilt());
            return gravestone;
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
            return null;
        }

        static int Tilt() => GlobalManager.random.Next(-MaxTilt, MaxTilt);
    }

    /// <summary>Extends <paramref name="preloads"/> by the templates that can appear in every battle.</summary>
    public static void GetPreLoadResource(Dictionary<string, WaitForLoadLevel.enProloadTypes> preloads)
    {
        string[] paths = BattleMgr.instance.isNoGraphics
            ? [MUBEI_RES_SERVER]
            : [ITEM_BOX_RES, MONEY_BOX_RES, MUBEI_RES, SHADOW_RES];
        foreach (var path in paths)
            preloads[path] = WaitForLoadLevel.enProloadTypes.Template;
    }
}
