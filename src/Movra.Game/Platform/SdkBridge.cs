namespace Movra.Game;

/// <summary>
/// Base of the components that drive a service of the phone. Calls go through the device layer and return at once;
/// answers come later as messages to the object that all of them lie on.
/// </summary>
public abstract class SdkBridge : XSmartBehaviour
{
    /// <summary>Where services send their answers.</summary>
    public const string Node = "/Root/Sdk";

    /// <summary>The service that stands for the app's own activity.</summary>
    public const string Activity = "activity";

    protected static IDeviceServices Device => DeviceInfo.Current.Services;

    protected static EventController Events => GlobalManager.instance.eventService;

    protected static JsonTree Config => ResourceManager.serverConfig;

    /// <summary>Null while nobody is signed in.</summary>
    protected static MainActorController? Lord =>
        GlobalManager.main_actor == null ? null : GlobalManager.main_actor.FindMainActorController();

    /// <summary>A call that fails is logged and dropped.</summary>
    public static void CallStatic(string className, string methodName, params string[] args)
    {
        Log.Info($"Using proxy for class: {className} method:{methodName}");
        try
        {
            Device.Call(className, methodName, args);
        }
        catch (Exception e)
        {
            Log.Warning(e.Message);
        }
    }

    public static void CallCurrentActivityMethod(string methodName, params string[] args) =>
        CallStatic(Activity, methodName, args);

    protected static T Singleton<T>() where T : Component, new() => GlobalManager.sdk_node.CheckAddComponent<T>();

    /// <summary>What an adapter's step routine yields.</summary>
    protected static JsonTree Result(string error) => JsonTree.Create("error", error);

    /// <summary>An answer that isn't JSON reads as empty.</summary>
    protected static JsonTree Read(string text) => JsonTree.Parse(text) ?? new JsonTree();
}
