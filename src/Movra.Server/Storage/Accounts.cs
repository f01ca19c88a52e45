using System.Security.Cryptography;
using System.Text;

namespace Movra.Server;

/// <summary>The identities with which players sign in, their passwords, and the tokens of signed-in clients.</summary>
internal sealed class Accounts(TimeProvider clock)
{
    public const int MaxIdentityLength = 256;

    private const int Iterations = 100_000;

    /// <summary>
    /// The kinds of accounts that belong to other services. Their ids are public, so only the service can check who
    /// owns an account.
    /// </summary>
    private static readonly string[] s_externalKinds = ["GP", "FB", "GC", "AS", "HW"];

    private static readonly TimeSpan s_sessionLength = TimeSpan.FromDays(7);

    /// <summary>Returns a random text that can't be guessed.</summary>
    public static string NewSecret() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(24));

    /// <summary>
    /// Returns an identity as the database stores it. Guests need nothing but their identity to sign in, so only its
    /// hash is stored.
    /// </summary>
    public static string HashIdentity(string identity) => Hash(identity);

    /// <summary>Whether an identity can't be checked, because it is only a public id and has no password.</summary>
    public static bool IsUnverifiable(object? kind, object? password) =>
        password is null && s_externalKinds.Contains(kind);

    public static string HashPassword(string password)
    {
        var salt = RandomNumberGenerator.GetBytes(16);
        return $"{Convert.ToHexStringLower(salt)}:{Convert.ToHexStringLower(Derive(password, salt))}";
    }

    public static bool VerifyPassword(string password, string stored)
    {
        var parts = stored.Split(':');
        return CryptographicOperations.FixedTimeEquals(
            Derive(password, Convert.FromHexString(parts[0])), Convert.FromHexString(parts[1]));
    }

    /// <summary>
    /// Signs the player in on a client, and ends his earlier sessions. Returns a token for the client's requests and a
    /// ticket for its socket.
    /// </summary>
    public (string Token, string Ticket) StartSession(SqlSession sql, long player)
    {
        var session = (Token: NewSecret(), Ticket: NewSecret());
        sql.Run(
            "INSERT INTO displaced_sessions SELECT token, expires FROM sessions WHERE player = @0 AND expires >= @1",
            player, Now);
        sql.Run("DELETE FROM displaced_sessions WHERE expires < @0", Now);
        sql.Run("DELETE FROM sessions WHERE player = @0 OR expires < @1", player, Now);
        sql.Run("INSERT INTO sessions VALUES (@0, @1, @2, @3)",
            Hash(session.Token), player, Hash(session.Ticket), NewExpiry);
        return session;
    }

    /// <summary>
    /// Returns the id of the player to whom a token belongs; 0 if the token isn't valid. Also extends the session, at
    /// most once a day.
    /// </summary>
    public long PlayerOfToken(SqlSession sql, string token)
    {
        var tokenHash = Hash(token);
        sql.Run("UPDATE sessions SET expires = @1 WHERE token = @0 AND expires BETWEEN @2 AND @1 - @3",
            tokenHash, NewExpiry, Now, Calendar.SecondsPerDay);
        return sql.Value<long>("SELECT player FROM sessions WHERE token = @0 AND expires >= @1", tokenHash, Now);
    }

    /// <summary>Whether a token was valid until its player signed in again.</summary>
    public static bool IsDisplaced(SqlSession sql, string token) =>
        sql.First("SELECT 1 FROM displaced_sessions WHERE token = @0", Hash(token)) != null;

    public long PlayerOfTicket(SqlSession sql, string ticket) =>
        sql.Value<long>("SELECT player FROM sessions WHERE ticket = @0 AND expires >= @1", Hash(ticket), Now);

    private long Now => clock.GetUtcNow().ToUnixTimeSeconds();

    private long NewExpiry => Now + (long)s_sessionLength.TotalSeconds;

    private static byte[] Derive(string password, byte[] salt) =>
        Rfc2898DeriveBytes.Pbkdf2(password, salt, Iterations, HashAlgorithmName.SHA256, 32);

    private static string Hash(string secret) =>
        Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(secret)));
}
