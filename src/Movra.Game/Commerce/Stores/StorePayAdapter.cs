namespace Movra.Game;

/// <summary>Base of the stores that sell through a service of the phone. One that isn't connected says so.</summary>
public abstract class StorePayAdapter<T> : XSmartBehaviour, IPayAdapter where T : StorePayAdapter<T>, new()
{
    public static T instance => GlobalManager.sdk_node.CheckAddComponent<T>();

    public virtual IEnumerator StartPay(JsonTree req)
    {
        yield return JsonTree.Create("error", DesktopServices.NotAvailable);
    }
}
