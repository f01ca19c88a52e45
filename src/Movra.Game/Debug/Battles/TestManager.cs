using Google.Protobuf;

namespace Movra.Game;

/// <summary>Runs the built-in tests of managers and controllers, and some single tests.</summary>
public class TestManager : XSmartBehaviour
{
    private const string Ok = "ok";

    private const string SampleRow = """
        {"type":"B1","upgrade":1,"open_mb":2,"need_time":60,"need_build":{"B2":1},"need_res":{"food":200,"wood":150},"removable":0,
         "effect":{"march_max":1000},"effect_show":["march_max"],"strength":120}
        """;

    public static TestManager instance { get; private set; } = null!;

    [NotInTemplate]
    public bool testing { get; set; }

    public bool isTesting => testing;

    /// <summary>"ok", or the last error that was logged during the total test.</summary>
    public string testError { get; private set; } = Ok;

    /// <summary>The time scale while skills are tested.</summary>
    public float time_scale
    {
        get;
        set => field = value > 0 ? value : field;
    } = 5;

    public void TotalTest()
    {
        if (testing)
            UIMgr.instance.ShowMessage("testing");
        else
            StartRoutine(__TotalTest());
    }

    public void TestMainline() => StartRoutine(GlobalManager.main_actor!.GetMainlineController().Test());

    public void HandleLog(LogSeverity severity, string text)
    {
        // Counts exceptions too (the kind above Error), because they end a test early.
        if (severity >= LogSeverity.Error)
            testError = text;
    }

    /// <summary>Sends the test purchase from the settings to the test URL of the payment service.</summary>
    public void GooglePlayTest()
    {
        if (DebugSettings.Get("pay_test_url") is not { Length: > 0 } url)
            return;
        string[] keys = ["orderId", "callbackInfo", "originalJson", "sign"];
        var query =
            keys.Select(static key => $"{key}={Uri.EscapeDataString(DebugSettings.Get("pay_test_purchase." + key))}");
        GlobalManager.instance.http.Get($"{url}/paycb/google-play?{string.Join('&', query)}",
            static (_, status, _) => Log.Info(status));
    }

    public void TestJson() => Log.Info($"{JsonTree.Parse(SampleRow)}");

    public void TestProto3()
    {
        const int MessageNumber = 1003;
        var bytes = new ZubPb3.ACK_ERR { Kick = 1, Msg = "aaaaaaaaaaadafds", Code = Ok }.ToByteArray();
        Log.Info(Movra.Protocol.SocketMessages.NameOf(MessageNumber));
        Log.Info($"{Movra.Protocol.SocketMessages.GetBodyType(MessageNumber)!.Parser.ParseFrom(bytes)}");
    }

    protected override void OnCreated() => instance = this;

    protected override void OnDestroyed() => Log.Written -= HandleLog;

    private IEnumerator __TotalTest()
    {
        testing = true;
        testError = Ok;
        Log.Info("begin total test");
        UIMgr.instance.ShowMessage("begin total test");
        Log.Written += HandleLog;
        XSmartBehaviour[] managers =
            [ResourceManager.instance, ResourceObjectPool.instance, EmptyObjectPool.instance, ObjectBuilder.instance];
        foreach (var service in managers)
            yield return StartRoutine(service.Test());
        LocalizationMgr.instance.Test();
        Log.Info("begin actor controller test");
        foreach (var controller in GlobalManager.main_actor!.Components.OfType<XSmartBehaviour>().ToList())
        {
            UIMgr.instance.ShowMessage("begin test " + controller.GetType().Name);
            yield return StartRoutine(controller.Test());
        }
        yield return StartRoutine(CityMgr.instance.EnterCityAsync(new JsonTree()));
        testing = false;
        Log.Written -= HandleLog;
        Log.Info("total test finish, result: " + testError);
        UIMgr.instance.ShowMessageBox("total test finish, result: " + Markup.Escape(testError));
    }
}
