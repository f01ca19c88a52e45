namespace Movra.Game;

/// <summary>A distribution channel, by whose service its players both sign in and pay. One that isn't connected says so.</summary>
public interface IChannelBridge : ILoginAdapter, IPayAdapter
{
    IEnumerator ILoginAdapter.StartInitLogin(JsonTree ps)
    {
        yield return null;
    }

    IEnumerator ILoginAdapter.StartLogin(JsonTree req) => NotAvailable();

    IEnumerator IPayAdapter.StartPay(JsonTree req) => NotAvailable();

    private static IEnumerator NotAvailable()
    {
        yield return JsonTree.Create("error", DesktopServices.NotAvailable);
    }
}
