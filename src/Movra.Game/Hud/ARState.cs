namespace Movra.Game;

/// <summary>The augmented-reality view, which shows the castle over the picture of the device's camera.</summary>
public class ARState(string name, XSmartBehaviour owner) : GameState(name, owner), ILoadLevelCallback
{
    private const string Scene = "ARScene";

    /// <summary>The API level of an Android phone; 0 on any other device.</summary>
    public static int systemLevel =>
        int.TryParse(DeviceInfo.Current.Services.CallWithResult("android.os.Build$VERSION", "SDK_INT"),
            CultureInfo.InvariantCulture, out var level)
            ? level
            : 0;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        UIMgr.instance.CloseAllUI();
        LoadingMgr.instance.LoadScene(Scene, this, null, JsonTree.Create("no_cache", true));
    }

    public IEnumerator StartLoad(string name, JsonTree ps)
    {
        yield break;
    }

    public float GetLoadProgress() => 0;
}
