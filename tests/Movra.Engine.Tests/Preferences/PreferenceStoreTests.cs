/*
 * Checks the plain and the secret preference store on real files in a temporary folder of its own.
 * UseStore starts a host, hands its store to the test and disposes the host again, so each call
 * stands for one run of the program. What one call sets, the next has to read back from disk.
 * Between calls the tests damage, delete or inspect the files, and _logged collects what the
 * stores report.
 */
using System.Text;
using Movra.Engine.Preferences;

namespace Movra.Engine.Tests.Preferences;

public sealed class PreferenceStoreTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("movra-test").FullName;
    private readonly List<string> _logged = [];

    public PreferenceStoreTests() => Log.Written += OnLog;

    public void Dispose()
    {
        // The log is static and would otherwise keep calling this finished instance.
        Log.Written -= OnLog;
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void Save_waits_for_a_write_that_is_in_progress()
    {
        UseStore(false, (host, store) =>
        {
            // The value is large so that its automatic write takes long enough for Save to meet
            // it. The file must exist as soon as Save returns, hence no waiting loop.
            store.SetString("a", new string('x', 5_000_000));
            host.Run(3.1f);
            store.Save();
            Assert.True(File.Exists(Path.Combine(_folder, "preferences")));
        });
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Values_survive_a_restart(bool isSecret)
    {
        UseStore(isSecret, (_, store) =>
        {
            store.SetInt("int", -5);
            store.SetFloat("float", 0.1f);
            store.SetFloat("whole", 3);
            // NaN is never read back. It is here to show that it doesn't spoil the other values or
            // cause a log entry.
            store.SetFloat("none", float.NaN);
            // Starts like a number and contains a line break, quotes and a character outside
            // ASCII, all of which must come back unchanged as text.
            store.SetString("text", "12\n\"好\"");
            store.SetInt("gone", 1);
            store.Remove("gone");
        });
        UseStore(isSecret, (_, store) =>
        {
            // A whole float can also be read as an int. Where the stored type doesn't fit, as with
            // a float read from text, the caller's default is returned.
            Assert.Equal((-5, 0.1f, 3f, 3),
                (store.GetInt("int"), store.GetFloat("float"), store.GetFloat("whole"), store.GetInt("whole")));
            Assert.Equal("12\n\"好\"", store.GetString("text"));
            Assert.Equal((7, 0.5f, "x"),
                (store.GetInt("gone", 7), store.GetFloat("text", 0.5f), store.GetString("int", "x")));
            Assert.False(store.Has("gone"));
        });
        Assert.Empty(_logged);
    }

    [Fact]
    public void A_change_is_saved_automatically()
    {
        UseStore(false, (host, store) =>
        {
            store.SetInt("a", 1);
            host.Run(4);
            var path = Path.Combine(_folder, "preferences");
            // The write may finish after the host's run has ended, so the test polls for up to
            // five seconds.
            Assert.True(SpinWait.SpinUntil(() => File.Exists(path), 5000));
        });
    }

    /// <summary>
    /// Each row lists the files to damage, separated by spaces. The password survives while one of
    /// the two copies of each file is intact. If both are damaged, the result is empty.
    /// </summary>
    [Theory]
    [InlineData("preferences", "swordfish")]
    [InlineData("secrets", "swordfish")]
    [InlineData("secrets.key", "swordfish")]
    [InlineData("secrets.copy secrets.key", "swordfish")]
    [InlineData("preferences preferences.copy", "")]
    [InlineData("secrets secrets.copy", "")]
    [InlineData("secrets.key secrets.key.copy", "")]
    public void A_truncated_file_is_set_aside_and_its_copy_is_used(string files, string expected)
    {
        var isSecret = files.StartsWith("secrets", StringComparison.Ordinal);
        var paths = files.Split(' ').Select(file => Path.Combine(_folder, file)).ToList();
        // Damages the files twice. Each time, the store must move them aside, under different names.
        foreach (var suffix in (string[])[".damaged", ".damaged-2"])
        {
            UseStore(isSecret, (_, store) => store.SetString("password", "swordfish"));
            // Cuts off the last three bytes, as an interrupted write might.
            paths.ForEach(path => File.WriteAllBytes(path, File.ReadAllBytes(path)[..^3]));
            // An empty result must go together with HasLostData, so that a loss can be told from a
            // value that was never set.
            UseStore(isSecret, (_, store) =>
                Assert.Equal((expected, expected == ""), (store.GetString("password"), store.HasLostData)));
            Assert.All(paths, path => Assert.True(File.Exists(path + suffix)));
        }
        Assert.All(paths, path => Assert.Contains(_logged, l => l.Contains(path)));
        // The reports name the damaged files but must not reveal what was stored in them.
        Assert.DoesNotContain(_logged, l => l.Contains("swordfish"));
    }

    [Fact]
    public void Deleted_secrets_are_reported_as_lost()
    {
        // An empty folder is a first start, not a loss.
        UseStore(true, (_, store) => Assert.False(store.HasLostData));
        UseStore(true, (_, store) => store.SetString("password", "swordfish"));
        foreach (var file in (string[])["secrets", "secrets.copy"])
            File.Delete(Path.Combine(_folder, file));
        // The key files are still there without any secrets, which is how the store knows that
        // some have gone.
        UseStore(true, (_, store) => Assert.True(store.HasLostData));
        // Leaves only the key file, as if the program had crashed before it saved its first secret.
        File.Delete(Path.Combine(_folder, "secrets.key.copy"));
        UseStore(true, (_, store) => Assert.False(store.HasLostData));
    }

    [Fact]
    public void Secrets_are_encrypted_and_only_the_user_can_read_their_files()
    {
        UseStore(true, (_, store) => store.SetString("password", "swordfish"));
        foreach (var file in Directory.GetFiles(_folder))
        {
            // Latin-1 turns every byte into one character, so the search works on encrypted bytes
            // that aren't valid text.
            Assert.DoesNotContain("swordfish", Encoding.Latin1.GetString(File.ReadAllBytes(file)));
            if (!OperatingSystem.IsWindows())
                Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
        }
    }

    /// <summary>
    /// Nothing here calls Save: disposing the host after the callback is what gets pending changes
    /// onto the disk. The store is looked up only once the new host exists.
    /// </summary>
    private void UseStore(bool isSecret, Action<GameHost, PreferenceStore> use)
    {
        using var host = new GameHost(new HostOptions { DataFolder = _folder });
        use(host, isSecret ? SecretStore.Current : PreferenceStore.Current);
    }

    private void OnLog(LogSeverity severity, string text) => _logged.Add(text);
}
