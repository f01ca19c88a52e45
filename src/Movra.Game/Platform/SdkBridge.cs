namespace Movra.Game;

/// <summary>
/// Base class of the components that use a service on the phone. Calls go through the device layer and return
/// immediately. Replies arrive later, as messages to the object at <see cref="ReceiverPath"/>, which has all of these
/// components.
/// </summary>
public abstract class SdkBridge : XSmartBehaviour
{
    /// <summary>The path of the object to which services send their replies.</summary>
    public const string ReceiverPath = "/Root/Sdk";

    /// <summary>The name under which the app's own activity is called as a service.</summary>
    public const string Activity = "activity";

    protected static IDeviceServices Device => DeviceInfo.Current.Services;

    protected static EventController Events => GlobalManager.instance.eventService;

    protected static JsonTree Config => ResourceManager.serverConfig;

    /// <summary>The player's controller, or null while nobody is signed in.</summary>
    protected static MainActorController? Lord =>
        GlobalManager.main_actor == null ? null : GlobalManager.main_actor.FindMainActorController();

    /// <summary>Calls a method of a service. If the call fails, the error is only logged.</summary>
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

    protected static T GetOrCreate<T>() where T : Component, new() => GlobalManager.sdk_node.CheckAddComponent<T>();

    /// <summary>Creates the result of a sign-in or payment step.</summary>
    protected static JsonTree CreateResult(string error) => JsonTree.Create("error", error);

    /// <summary>Parses a service's reply. Returns an empty tree if the reply isn't valid JSON.</summary>
    protected static JsonTree ParseReply(string text) => JsonTree.Parse(text) ?? new JsonTree();
}
