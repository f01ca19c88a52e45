namespace Movra.Game;

/// <summary>
/// Runs commands that a tester writes into a system property of the device or types into the debug menu.
/// </summary>
public sealed class XLocalDebugger : XSmartBehaviour
{
    private const string DebuggerService = "com.pelmo.util.LocalDebugger";
    private const string NativeCrash = "nativeCrash";

    private readonly Dictionary<string, int> m_cmdCache = [];
    private bool isSupportLocalDebugger;

    public static XLocalDebugger instance => GlobalManager.sdk_node.CheckAddComponent<XLocalDebugger>();

    /// <summary>Whether the city logs how it is dragged.</summary>
    public static bool isShowMainCityDebug { get; private set; }

    private static IDeviceServices Device => DeviceInfo.Current.Services;

    /// <summary>Provokes an "application not responding" error on devices that support this.</summary>
    public static void ForceAnr() => Device.Call(DebuggerService, "Anr");

    public static void SetSystemProperty(string name, string value) =>
        Device.Call(DebuggerService, "setSystemProperty", name, value);

    /// <summary>
    /// Requests the value of a system property. The device passes the value to <see cref="OnGetSystemProperty"/>.
    /// </summary>
    public static void CheckGetSystemProperty(string name) =>
        Device.Call(DebuggerService, "checkGetSystemProperty", name);

    public void Init()
    {
        isSupportLocalDebugger = Device.CallWithResult(DebuggerService, "Init") is not null;
        if (!isSupportLocalDebugger)
            Log.Info("not support localDebugger");
        m_waitInterval = 5;
        StartSmartUpdate();
        Log.Info("init local debuger finish");
    }

    /// <summary>
    /// Returns whether a command has already run with this number, and remembers the number. The system property keeps
    /// its value, so a command is only repeated if its number changes.
    /// </summary>
    public bool CheckIsCacheCmd(string cmdType, int curN)
    {
        var hasRun = m_cmdCache.TryGetValue(cmdType, out var lastNumber) && lastNumber == curN;
        m_cmdCache[cmdType] = curN;
        return hasRun;
    }

    /// <param name="text">A JSON object, or keys and values like "cmd monkey n 1 count 5".</param>
    [Callable]
    public void OnGetSystemProperty(string text)
    {
        text = text.Trim();
        if (!DebugSettings.IsOn || Parse(text) is not { } command
            || CheckIsCacheCmd(command.GetString("cmd"), command.GetInt("n")))
            return;
        Log.Info("OnGetSystemProperty:" + text);
        var commandName = command.GetString("cmd");
        try
        {
            Run(commandName, command);
        }
        catch (Exception e) when (commandName != "crash")
        {
            GlobalManager.LogException(e);
        }
    }

    public override IEnumerator Test()
    {
        OnGetSystemProperty("cmd httpStress m 100");
        yield break;
    }

    protected override void SmartUpdate()
    {
        if (isSupportLocalDebugger)
            CheckGetSystemProperty("debug.kuv.msg");
    }

    protected override void OnRenderFrameUpdate()
    {
        if (InputState.Current.WasPressed(Key.F12))
            UIDebugMenu.Show();
    }

    private static JsonTree? Parse(string text)
    {
        if (text.StartsWith('{'))
            return JsonTree.Parse(text);
        var words = text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        return words.Length == 0 || words.Length % 2 == 1 ? null : JsonTree.Create([.. words]);
    }

    private static void ShowTouchInfo()
    {
        var touches = PointerEvents.Current.Touches.Where(static touch => touch.IsPressed).ToList();
        Log.Info($"uiCameratouchCount:{touches.Count} input.touchCount:{(InputState.Current.Touch is null ? 0 : 1)}");
        foreach (var touch in touches)
            Log.Info($"touch press:{NameOf(touch.Pressed)} touch current:{NameOf(touch.Hovered)}");

        static string NameOf(SceneObject? o) => o == null ? "null" : o.Name;
    }

    private void Run(string commandName, JsonTree command)
    {
        var uiManager = UIMgr.instance;
        switch (commandName)
        {
            case "crash" or "crash2":
                FirebaseMgr.instance.ForceCrash();
                // If no crash reporter has ended the program, "crash" ends it by this exception. For "crash2", the
                // exception is only logged.
                throw new InvalidOperationException("forced crash");
            case NativeCrash + "Access" or NativeCrash + "Fatal" or NativeCrash + "Abort" or NativeCrash + "Virtual":
                Environment.FailFast(commandName);
                break;
            case "anr":
                ForceAnr();
                break;
            case "exception1":
                Log.Info(command.GetSubJsonTree("nothing")!.ToString());
                break;
            case "exception2":
                var destroyedObject = new SceneObject();
                DestroyNow(destroyedObject);
                ObjectDisposedException.ThrowIf(destroyedObject.IsDestroyed, destroyedObject);
                break;
            case "showUIs":
                var lines =
                    GlobalManager.uiRoot.Children.Select(ui => $"{ui.Name}isactive:{uiManager.IsUIActive(ui.Name)}\n");
                Log.Info($"showUIs Start:{string.Concat(lines)}showUIs End");
                break;
            case "showUIHistory":
                uiManager.DebugShowUIRecentlyUIs();
                break;
            case "showTouchInfo":
                ShowTouchInfo();
                break;
            case "timeScale":
                Time.Scale = command.GetFloat("timeScale");
                break;
            case "showMainCityDebug":
                isShowMainCityDebug = true;
                break;
            case "monkey":
                MonkeyTest.instance.StartMonkeyTest(command.GetInt("count"));
                break;
            case "changeScrollViewFactor":
                foreach (var name in (ReadOnlySpan<string>)["MainCityUI", "WorldMapUI"])
                    uiManager.FindUI(name)?.FindDeep("mapnode")?.GetComponent<ScrollView>()
                        ?.MomentumAmount = command.GetInt("m");
                break;
            case "httpStress":
                for (var i = 0; i < 100; i++)
                    GlobalManager.requestMgr.Request("AttackAction.viewFormation", JsonTree.Create("type", 0), null,
                        msg_block: false);
                NextFrame(static _ => GameHost.Current.Application.Quit());
                break;
        }
    }
}
