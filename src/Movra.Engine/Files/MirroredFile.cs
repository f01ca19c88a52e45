namespace Movra.Engine;

/// <summary>A private file that is kept twice, so that damage to one of them loses nothing.</summary>
public sealed class MirroredFile(string path)
{
    private readonly string[] _paths = [path, path + ".copy"];

    public string Path => path;

    /// <summary>Set when there were files and none of them could be read.</summary>
    public bool IsLost { get; private set; }

    public void Write(ReadOnlySpan<byte> bytes)
    {
        foreach (var twin in _paths)
            AtomicFile.Write(twin, bytes, privately: true);
    }

    /// <summary>
    /// What the first sound one holds. Damaged ones are set aside and, like missing ones, written anew from it.
    /// </summary>
    /// <param name="parse">Throws at bytes that are damaged.</param>
    public T? Read<T>(Func<byte[], T> parse) where T : class
    {
        (T Value, byte[] Bytes)? sound = null;
        foreach (var twin in _paths.Where(File.Exists))
        {
            try
            {
                var bytes = File.ReadAllBytes(twin);
                var value = parse(bytes);
                sound ??= (value, bytes);
            }
            catch (Exception e)
            {
                Log.Error($"{twin} is damaged and is set aside: {e.Message}");
                IsLost = true;
                Try(() => File.Move(twin, FreeName(twin + ".damaged")));
            }
        }

        if (sound is not var (found, stored))
            return null;
        IsLost = false;
        foreach (var twin in _paths.Where(twin => !File.Exists(twin)))
            Try(() => AtomicFile.Write(twin, stored, privately: true));
        return found;
    }

    private static string FreeName(string name) =>
        Enumerable.Range(1, int.MaxValue).Select(n => n == 1 ? name : $"{name}-{n}").First(free => !File.Exists(free));

    private void Try(Action change)
    {
        try
        {
            change();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"can't mend {path}: {e.Message}");
        }
    }
}
