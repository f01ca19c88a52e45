namespace Movra.Game;

/// <summary>
/// Base class of the stores. A store never adds goods to the bag, because only the game server delivers them.
/// </summary>
public abstract class StorePayAdapter<T> : SdkBridge, IPayAdapter where T : StorePayAdapter<T>, new()
{
    protected const string EventMode = "event_mode", CantPay = "msg_cantPay", NoConnection = "tcp_msg_10012";

    public static T instance => GetOrCreate<T>();

    public PAY_ADAPTER_STATE m_state { get; protected set; }

    public virtual IEnumerator StartPay(JsonTree req)
    {
        yield return CreateResult(CantPay);
    }

    public virtual void ReplacementOrder(string purchaseJson)
    {
    }

    public virtual void OnReInitPaySDK(XEvent xe) => Log.Info("OnReInitPaySDK " + xe.ps.GetString("msg"));
}
