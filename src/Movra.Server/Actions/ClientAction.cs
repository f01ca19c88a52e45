namespace Movra.Server;

sealed class ClientAction : GameAction
{
    public void pingStat() { }

    public void statAr() { }
}
