namespace Movra.Game;

/// <summary>The visual effects that are alive.</summary>
public partial class FxBuilder : XBattleSmartBehaviour
{
    private readonly List<FxEffect> m_fxs = [];

    public static FxBuilder instance { get; private set; } = null!;

    /// <summary>The effects in the order in which they were made.</summary>
    public IReadOnlyList<FxEffect> fxs => m_fxs;

    /// <summary>Makes an object an effect of a type, by default that of the effect's row; nothing for an unknown effect.</summary>
    public void CreateFxObject(SceneObject go, string fxID, string type)
    {
        if (ConfigManager.GetConfig("fx", fxID) != null)
            go.CheckAddComponent<FxEffect>();
    }

    public void AddFx(FxEffect fx) => m_fxs.Add(fx);

    public void RemoveFx(FxEffect fx) => m_fxs.Remove(fx);

    /// <summary>The object of a live effect, the newest with that uid.</summary>
    public SceneObject? GetFxObj(string uid) => m_fxs.FindLast(fx => fx.uid == uid)?.Object;

    protected override void OnCreated() => instance = this;

    public IReadOnlyList<FxEffect> GetAllFxEffects() => m_fxs;

    public void FreeAllFxEffect()
    {
    }
}
