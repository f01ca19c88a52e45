using Movra.Engine.Device;
using Movra.Game.Tests.Login;

namespace Movra.Game.Tests.Commerce;

/// <summary>Base class of tests that replace a phone's services, such as its app store, with fakes.</summary>
public abstract class PhoneTest : ServerTest
{
    protected const string PackId = "301";

    protected PhoneTest()
    {
        DeviceInfo.Current.Services = Phone;
        Game.eventService.SetEventListener("pay_on_success", Game, _ => PaidCount++);
    }

    protected static SceneObject Player => GlobalManager.main_actor!;

    private protected FakeDeviceServices Phone { get; } = new();

    /// <summary>The number of purchases that the client has reported as paid.</summary>
    protected int PaidCount { get; private set; }

    protected static string GetStatus(JsonTree order) => order.GetString("client_status");

    protected static void SelectPayPlatform(string platform)
    {
        ResourceManager.serverConfig["pay_platform"] = platform;
        UserPlatformMgr.instance.SelectPayPlatformAdapter();
    }

    protected int CountCalls(string method) => Phone.Calls.Count(call => call == method);

    protected int GetServerDiamonds() => Request("IndexAction.run").res.GetInt("user_info.score.D");

    protected JsonTree PlaceOrder()
    {
        var order = ConfigManager.Row("payment_pc_h5", PackId).Clone();
        (order["recharge_id"], order["Android_id"], order["amazon_id"]) = (PackId, "p1", "p1");
        Player.GetPayController().RequestPay(order);
        WaitForRequests();
        return order;
    }

    protected void DeliverEvent(string method, string text = "", string receiver = SdkBridge.ReceiverPath)
    {
        DeviceInfo.Current.DeliverMessage(receiver, method, text);
        WaitForRequests();
    }

    protected void WaitForRequests()
    {
        Host.Run(0.1f);
        WaitFor(() => !GlobalManager.requestMgr.isBusy);
    }
}
