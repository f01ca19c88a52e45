using Movra.Engine.Drawing.Shapes;

namespace Movra.Game;

/// <summary>
/// Controls the visible state of a unit apart from its animations: bars, texts, effects, fading and size. Never affects
/// the course of a battle.
/// </summary>
public sealed partial class AvatarController : XBattleSmartBehaviour
{
    private const string RisingTextTemplate = "cssRoot/flow_buf";
    private const string Flinch = "Damage";
    private const float OverlaySeconds = 0.4f;

    private readonly List<MeshRenderer> m_meshRenderers = [];
    private readonly OrderedDictionary<string, FxEffect> m_fxEffects = [];
    private PropController m_propCtrl = null!;
    private AnimationController m_animCtrl = null!;
    private Toon? m_figure;
    private float m_overlaySecondsLeft;
    private float? m_flinchEnd;

    /// <summary>The meshes of the unit's model, without its shadow and body effects.</summary>
    public IReadOnlyList<MeshRenderer> meshRenderers => m_meshRenderers;

    /// <summary>Whether the unit is drawn on top of the scene.</summary>
    public bool m_overlay { get; private set; }

    private static bool HasGraphics => !BattleMgr.instance.isNoGraphics;

    private static PlaybackRecorder Recorder => GlobalManager.instance.playbackRecorder;

    /// <summary>
    /// Adds the templates for the bars and texts above units to the resources to preload, and creates some of the texts
    /// in advance.
    /// </summary>
    public static void GetPreLoadResource(Dictionary<string, WaitForLoadLevel.enProloadTypes> preloads, int unitCount)
    {
        preloads[RisingTextTemplate] = WaitForLoadLevel.enProloadTypes.Template;
        preloads["cssRoot/Hud"] = WaitForLoadLevel.enProloadTypes.Template;
        UIObjectPool.instance.PreAllocate(RisingTextTemplate, Math.Clamp(6 * unitCount, 20, 80));
    }

    /// <summary>
    /// Returns the first object with the given name, or null. Searches the given object itself, then its children
    /// recursively.
    /// </summary>
    public static SceneObject? FindChildByName(string name, SceneObject root) =>
        root.Name == name
            ? root
            : root.Children.Select(child => FindChildByName(name, child)).FirstOrDefault(static found => found != null);

    /// <summary>Pauses this component if a freeze of the battle stops the unit, and resumes it otherwise.</summary>
    public void CheckFreeze(XEvent e) => this.SyncFreeze();

    /// <summary>Finds the meshes of the unit's model, and turns its figure towards the camera in battles.</summary>
    public void RecordMeshRenderer()
    {
        m_figure = Object.GetComponentInChildren<Toon>();
        // Makes the figure create its own material, by setting one of its properties. If this happened later, effects
        // that are attached to the unit would get the material too.
        m_figure?.Flash = 0;
        if (GlobalManager.instance.currentBattleState is { name: not "City" })
            FindChildByName("Figure", Object)?.CheckAddComponent<CameraFacing>();
        m_meshRenderers.Clear();
        foreach (var renderer in Object.GetComponentsInChildren<MeshRenderer>())
            if (!renderer.Name.StartsWith("shadow", StringComparison.Ordinal)
                && !renderer.Object.Path.Contains("_body_"))
                m_meshRenderers.Add(renderer);
    }

    /// <summary>Attaches a visual effect to the unit.</summary>
    /// <param name="duration">How many seconds the effect lasts; 0 to use the duration in the effect's row.</param>
    /// <returns>The uid of the effect; empty if it couldn't be created.</returns>
    public string AddFX(SceneObject? sender, string fxID, string? belongSkillID = null, float duration = 0)
    {
        if (string.IsNullOrEmpty(fxID))
            return "";
        var uid = BattleLocalUIDGenerator.NextUID();
        var parameters = JsonTree.Create("uid", uid, "fx_id", fxID, "src_object", Object, "sender", sender,
            "belong_skill_id", belongSkillID);
        if (duration != 0)
            parameters.SetFloat("keep_time", duration);
        // Effects of these types apply to a unit by themselves. All others have to be attached to it.
        if (FxHelper.TypeOf(fxID) is not ("frost" or "material" or "surround" or "color_hue"))
            parameters.SetString("type", "attach");
        if (ObjectBuilder.CreateFxEffect(parameters)?.GetComponent<FxEffect>() is not { } fx || !fx.IsAlive(uid))
            return "";
        m_fxEffects[uid] = fx;
        return uid;
    }

    public FxEffect? GetFx(string uid) => m_fxEffects.GetValueOrDefault(uid);

    public void RemoveFX(string? uid)
    {
        if (uid != null && m_fxEffects.Remove(uid, out var fx))
            ObjectBuilder.DestroyFxEffect(fx);
    }

    /// <summary>Ends the unit's effects, except for hit effects and screen shakes, which end by themselves.</summary>
    public void RemoveAllFX()
    {
        while (m_fxEffects.Count > 0)
        {
            var fx = m_fxEffects.GetAt(m_fxEffects.Count - 1).Value;
            m_fxEffects.RemoveAt(m_fxEffects.Count - 1);
            if (!fx.isHitFx && !fx.isScreenShakeFx)
                ObjectBuilder.DestroyFxEffect(fx);
        }
    }

    public void OnAttachFxDestroyed(FxEffect fx) => m_fxEffects.Remove(fx.uid);

    /// <summary>Draws the unit on top of the dimmed battlefield for a moment.</summary>
    public void ShowBeHitFlash()
    {
        if (!HasGraphics)
            return;
        m_overlaySecondsLeft = OverlaySeconds;
        SetOverlay(true);
    }

    public void SetOverlay(bool on)
    {
        if (on == m_overlay)
            return;
        m_overlay = on;
        RefreshOverlay();
    }

    public void RefreshOverlay()
    {
        if (HasGraphics)
            Object.SetOverlay(m_overlay);
    }

    public void FadeOut(float time)
    {
        if (!HasGraphics)
            return;
        StartRoutine(Fade(time));
        DelayCall(time, _ => SetVisible(false));
    }

    public bool SetVisible(bool visible)
    {
        if (HasGraphics)
            foreach (var renderer in Object.GetComponentsInChildren<Renderer>())
                renderer.Enabled = visible;
        return true;
    }

    public Bounds CalculateBounds() => Renderer.BoundsOf(Object);

    /// <returns>The uid of the change, for <see cref="CancelScale"/>.</returns>
    public string Scale(float scale, float speed, string? uid = null)
    {
        var modifierUid = Object.CheckAddComponent<ModifierController>().AddScaleModifier(scale, speed, uid);
        Recorder.RecordScale(Object, scale, speed, modifierUid);
        return modifierUid;
    }

    public void CancelScale(string uid)
    {
        Object.CheckAddComponent<ModifierController>().CancelScaleModifier(uid);
        Recorder.RecordCancelScale(Object, uid);
    }

    protected override void OnStart()
    {
        m_propCtrl = Object.GetPropController();
        m_animCtrl = Object.GetAnimationController();
        if (HasGraphics)
            RecordMeshRenderer();
        if (GlobalManager.instance.isPlayback)
            CreateViewHub();
        else
            __CreateHud();
        CombatFreezeManager.instance.SetListener(this, CheckFreeze);
    }

    protected override void OnLogicFrameUpdate()
    {
        if (GetTime() > m_flinchEnd)
        {
            m_flinchEnd = null;
            if (!m_animCtrl.IsPlaying(Flinch))
                m_animCtrl.animator!.SetBool(Flinch, false);
        }

        if (!m_overlay)
            return;
        m_overlaySecondsLeft -= BattleTimeMgr.instance.deltaTime;
        if (m_overlaySecondsLeft <= 0 && Object.FindActiveSkillController()?.IsActiveSkillState() != true)
            SetOverlay(false);
    }

    protected override void OnEnabled() => ShowHud(true);

    protected override void OnDisabled()
    {
        if (!GlobalManager.isQuitting)
            ShowHud(false);
    }

    protected override void OnDestroyed()
    {
        if (GlobalManager.isQuitting)
            return;
        CombatFreezeManager.instance.RemoveListener(this, CheckFreeze);
        __DestroyHUd();
    }

    /// <summary>
    /// Lights up a unit that was hit, and makes it flinch if it is idle. This only affects the model, so the battle
    /// doesn't wait for it.
    /// </summary>
    private void ShowFlinch()
    {
        if (!HasGraphics)
            return;
        if (m_figure is { } figure)
            Tween.Value(0.6f, 0, 0.18f, flash => figure.Flash = flash, figure.Object);
        if (m_animCtrl.animator is not { } animator || animator.CurrentClipName != animator.Idle)
            return;
        animator.SetBool(Flinch, true);
        m_flinchEnd = GetTime() + m_animCtrl.GetAnimationLength(Flinch);
    }

    private IEnumerator Fade(float time)
    {
        var start = GetTime();
        var materials = m_figure == null ? m_meshRenderers.ConvertAll(static renderer => renderer.OwnMaterial) : [];
        materials.ForEach(static material => material.Shader = Shader.Find("Unlit/Texture-Fade"));
        while (GetTime() <= start + time)
        {
            var remaining = 1 - (GetTime() - start) / time;
            foreach (var material in materials)
                material.Set("_Fade", remaining);
            m_figure?.Alpha = remaining;
            yield return null;
        }
    }
}
