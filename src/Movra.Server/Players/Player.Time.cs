namespace Movra.Server;

sealed partial class Player
{
    /// <summary>Brings everything that runs by itself up to now.</summary>
    public void Refresh(GameTables tables, long now)
    {
    }
}
