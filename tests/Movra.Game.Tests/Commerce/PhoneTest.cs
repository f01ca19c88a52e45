using Movra.Engine.Device;
using Movra.Game.Tests.Login;

namespace Movra.Game.Tests.Commerce;

/// <summary>Base of tests that play the phone's part in a purchase.</summary>
public abstract class PhoneTest : ServerTest
{
    protected const string Pack = "301";

    protected PhoneTest()
    {
        DeviceInfo.Current.Services = Phone;
        Game.eventService.SetEventListener("pay_on_success", Game, _ => Announced++);
    }

    protected static SceneObject Player => GlobalManager.main_actor!;

    private protected FakeDeviceServices Phone { get; } = new();

    /// <summary>How often a purchase was reported as paid.</summary>
    protected int Announced { get; private set; }

    protected static string StatusOf(JsonTree order) => order.GetString("client_status");

    protected static void PayBy(string platform)
    {
        ResourceManager.serverConfig["pay_platform"] = platform;
        UserPlatformMgr.instance.SelectPayPlatformAdapter();
    }

    protected int Calls(string method) => Phone.Calls.Count(call => call == method);

    protected int Diamonds() => Request("IndexAction.run").res.GetInt("user_info.score.D");

    protected JsonTree Order()
    {
        var order = ConfigManager.Row("payment_pc_h5", Pack).Clone();
        (order["recharge_id"], order["Android_id"], order["amazon_id"]) = (Pack, "p1", "p1");
        Player.GetPayController().RequestPay(order);
        Settle();
        return order;
    }

    protected void Tell(string method, string text = "", string node = SdkBridge.Node)
    {
        DeviceInfo.Current.Deliver(node, method, text);
        Settle();
    }

    protected void Settle()
    {
        Host.Run(0.1f);
        WaitFor(() => !GlobalManager.requestMgr.isBusy);
    }
}
