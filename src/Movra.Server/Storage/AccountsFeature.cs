namespace Movra.Server;

internal sealed class AccountsFeature : Feature
{
    /// <summary>Hashes the identities in the database of an older version, which stored them as plain text.</summary>
    public override void InitializeWorld(Transaction tx)
    {
        tx.Sql.Run("PRAGMA secure_delete = ON");
        foreach (var row in tx.Sql.All("SELECT uid, kind, player FROM identities"))
        {
            var (uid, kind) = ((string)row[0]!, (string)row[1]!);
            tx.Sql.Run("UPDATE identities SET uid = @1 WHERE uid = @0", uid, Accounts.HashIdentity(uid));
            if (UserAction.CanBeBound(kind))
                tx.FindPlayer((long)row[2]!)?.ServerData.Set("bound." + kind, uid);
        }
    }
}
