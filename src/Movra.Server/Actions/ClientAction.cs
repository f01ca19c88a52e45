namespace Movra.Server;

internal sealed class ClientAction : GameAction
{
    public void pingStat() { }

    public void statAr() { }
}
