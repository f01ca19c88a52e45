namespace Movra.Game;

/// <summary>
/// A visual effect on a holder object. Holders are pooled and reused, so <see cref="Init"/> has to reset all state of
/// the previous use. In battles without graphics the effect is invisible, but its timing and events stay the same.
/// </summary>
public abstract partial class FxEffect : XBattleSmartBehaviour, IDisposable
{
    protected JsonTree m_prop = JsonTree.Empty;
    protected SceneObject? m_sender;
    protected float m_endTime;
    protected CsCallbackFunc? m_hit_call_back;
    protected CsCallbackFunc? m_over_call_back;
    protected object? m_userdata;

    private string m_belongSkillID = "";
    private bool m_isPaused;

    public enum STATE
    {
        NONE = 0,
        INITED = 1,
        DISPOSED = 2,
    }

    public STATE State { get; private set; }

    public string uid { get; set; } = "";

    public string fx_id { get; set; } = "";

    /// <summary>How many seconds the effect lasts; 0 if it lasts until its owner removes it.</summary>
    public float keep_time { get; set; }

    public string fx_type => m_prop.GetString("type");

    public string res_path => m_prop.GetString("res_path");

    public float destroy_delay => m_prop.GetFloat("destroy_delay");

    /// <summary>Whether the effect is attached to the point at which projectiles hit a unit.</summary>
    public bool isHitFx => m_prop.GetString("src_bone") == ClipPlayer.ATTACH_HIT_POINT_NAME;

    public bool isScreenShakeFx => fx_type == "screen_shake";

    protected static bool HasGraphics => !BattleMgr.instance.isNoGraphics;

    protected static float DeltaSeconds => BattleTimeMgr.instance.deltaTime;

    protected bool IsTimeOver => IsSelfDestroy() && GetTime() > m_endTime;

    /// <summary>
    /// Adds the assets that an effect needs to <paramref name="preloads"/>, along with those of its hit effects.
    /// </summary>
    public static void GetPreLoadResource(string fxID, Dictionary<string, WaitForLoadLevel.enProloadTypes> preloads)
    {
        var seen = new HashSet<string>();
        while (seen.Add(fxID) && ConfigManager.GetConfig("fx", fxID) is { } row)
        {
            Add("res_path", WaitForLoadLevel.enProloadTypes.Template);
            Add("sound", WaitForLoadLevel.enProloadTypes.AudioClip);
            Add("material", WaitForLoadLevel.enProloadTypes.Material);
            fxID = row.GetString("hit_fx");

            void Add(string column, WaitForLoadLevel.enProloadTypes kind)
            {
                if (row.GetString(column) is { Length: > 0 } path)
                    preloads[path] = kind;
            }
        }
    }

    /// <summary>Whether the effect ends by itself after <see cref="keep_time"/>.</summary>
    public bool IsSelfDestroy() => keep_time != 0;

    /// <summary>
    /// Whether this component still runs the effect with the given uid. The component may have been reused for another
    /// effect since.
    /// </summary>
    public bool IsAlive(string fxUID) => State == STATE.INITED && uid == fxUID;

    /// <param name="parameters">The effect's parameters. Missing values are taken from the effect's table row. The
    /// effect frees the parameters when it ends.</param>
    public void Init(JsonTree parameters)
    {
        State = STATE.INITED;
        Enabled = true;
        TimeInit(true);
        m_isPaused = false;
        m_prop = parameters;
        (uid, fx_id, keep_time) =
            (parameters.GetString("uid"), parameters.GetString("id"), parameters.GetFloat("keep_time"));
        m_endTime = GetTime() + keep_time;
        (m_sender, m_belongSkillID) = (parameters.GetSceneObject("sender"), parameters.GetString("belong_skill_id"));
        (m_hit_call_back, m_over_call_back) =
            (parameters.GetEventCallback("on_hit"), parameters.GetEventCallback("on_over"));
        m_userdata = parameters.GetObject("userdata");
        var fxUid = uid;
        try
        {
            LoadSound();
            OnInit();
            if (IsAlive(fxUid))
                MatchSenderOverlay();
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
            if (IsAlive(fxUid))
                Finish();
        }
    }

    public virtual void Dispose()
    {
        if (State != STATE.INITED)
            return;
        StopSound();
        JsonTree.FreeJsonTree(m_prop);
        m_prop = JsonTree.Empty;
        m_sender = null;
        fxObject = null;
        m_hit_call_back = null;
        m_over_call_back = null;
        m_userdata = null;
        Clear();
        State = STATE.DISPOSED;
    }

    /// <summary>Ends the effect.</summary>
    public virtual void OnPlayOver()
    {
        try
        {
            ObjectBuilder.DestroyFxEffect(this);
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
        }
    }

    public override void Pause()
    {
        if (m_isPaused)
            return;
        base.Pause();
        m_isPaused = true;
        AwakeAllParticleSystems(Object, false);
        PauseSound();
    }

    public override void Resume()
    {
        if (!m_isPaused)
            return;
        base.Resume();
        m_isPaused = false;
        AwakeAllParticleSystems(Object, true);
        m_audio?.Resume();
    }

    /// <summary>Pauses or resumes the effect, depending on whether the battle is frozen.</summary>
    public void CheckFreeze(XEvent e)
    {
        if (CombatFreezeManager.IsShouldBeFreeze(m_sender, m_belongSkillID))
            Pause();
        else
            Resume();
    }

    /// <summary>
    /// Whether an object is destroyed or about to be. The battle rules treat both alike, because the frame rate decides
    /// when an object marked for destruction disappears.
    /// </summary>
    protected static bool IsGone(SceneObject? obj) => obj == null || obj.IsBeingDestroyed;

    protected static SceneObject? FindBone(SceneObject unit, string name) =>
        unit.GetAnimationController().CheckFindAttach(name);

    /// <summary>Calls a callback that the effect's creator has supplied, with a new event as the argument.</summary>
    protected static void InvokeCallback(CsCallbackFunc? callback, string name, params ReadOnlySpan<object?> args)
    {
        if (callback is null)
            return;
        var e = XEvent.Create(name, args);
        callback(e);
        JsonTree.FreeJsonTree(e.ps);
        XEvent.FreeEvent(e);
    }

    /// <summary>Starts this type of effect. An override may end the effect at once.</summary>
    protected abstract void OnInit();

    /// <summary>
    /// Ends the effect, even if it failed to start. Overrides first call the callbacks that the effect's creator has
    /// supplied.
    /// </summary>
    protected virtual void Finish() => OnPlayOver();

    protected string BoneName(string key) => m_prop.GetString(key, ClipPlayer.ATTACH_HIT_POINT_NAME)!;

    protected Vector3 GetPoint(string key) =>
        m_prop.GetObject(key) as Vector3? ?? throw new ArgumentException($"the fx {fx_id} needs a \"{key}\"");

    protected override void OnLogicFrameUpdate()
    {
        if (IsTimeOver)
            OnPlayOver();
    }

    protected override void OnDestroyed()
    {
        if (!GlobalManager.isQuitting)
            Dispose();
    }
}
