namespace Movra.Game;

/// <summary>Creates visual effects by their type and keeps a list of the active ones.</summary>
public sealed class FxBuilder : XBattleSmartBehaviour
{
    private static readonly Dictionary<string, Type> s_types = new()
    {
        ["fly"] = typeof(FlyFxEffect),
        ["spline_fly"] = typeof(FlyFxEffect),
        ["fly_sin"] = typeof(FlyFxEffect),
        ["fly_chain"] = typeof(FlyChainEffect),
        ["fly_surround"] = typeof(FlySurroundFxEffect),
        ["fly_collider"] = typeof(FlyColliderFxEffect),
        ["chain"] = typeof(ChainFxEffect),
        ["chain_many"] = typeof(ChainMultipleFxEffect),
        ["attach"] = typeof(AttachFxEffect),
        ["surround"] = typeof(SurroundFxEffect),
        ["scene"] = typeof(SceneFxEffect),
        ["fall"] = typeof(FallFxEffect),
        ["frost"] = typeof(FrostFxEffect),
        ["color_hue"] = typeof(HueFxEffect),
        ["material"] = typeof(MaterialFxEffect),
        ["screen_shake"] = typeof(ScreenShakeFxEffect),
    };

    private readonly List<FxEffect> m_fxs = [];

    public static FxBuilder instance { get; private set; } = null!;

    /// <summary>The effects in the order of their creation.</summary>
    public IReadOnlyList<FxEffect> fxs => m_fxs;

    /// <summary>
    /// Adds an effect component to an object. If <paramref name="type"/> is empty, uses the type in the effect's row.
    /// Returns null if the effect or type is unknown.
    /// </summary>
    public FxEffect? CreateFxObject(SceneObject holder, string fxID, string type)
    {
        if (ConfigManager.GetConfig("fx", fxID) is not { } row)
            return null;
        if (s_types.TryGetValue(type.Length > 0 ? type : row.GetString("type"), out var componentType))
            return (FxEffect)holder.AddComponent(componentType);
        GlobalManager.LogError("fail to find fx type fx id:" + fxID);
        return null;
    }

    public void AddFx(FxEffect fx) => m_fxs.Add(fx);

    public void RemoveFx(FxEffect fx) => m_fxs.Remove(fx);

    /// <summary>
    /// Returns the internal list of active effects, not a copy. First removes effects that have ended or whose objects
    /// are being destroyed.
    /// </summary>
    public List<FxEffect> GetAllFxEffects()
    {
        m_fxs.RemoveAll(static fx => fx == null || fx.Object.IsBeingDestroyed || fx.State != FxEffect.STATE.INITED);
        return m_fxs;
    }

    public void FreeAllFxEffect()
    {
        while (GetAllFxEffects().Count > 0)
            ObjectBuilder.DestroyFxEffect(m_fxs[^1]);
    }

    /// <summary>Pauses or resumes the effects, depending on whether the battle is frozen.</summary>
    public void CheckFreeze(XEvent e)
    {
        foreach (var fx in m_fxs)
            if (fx.IsRunning)
                fx.CheckFreeze(e);
    }

    /// <summary>Returns the object of the newest effect with the given uid.</summary>
    public SceneObject? GetFxObj(string uid) => m_fxs.FindLast(fx => fx != null && fx.uid == uid)?.Object;

    protected override void OnCreated() => instance = this;
}
