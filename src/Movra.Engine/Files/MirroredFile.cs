namespace Movra.Engine;

/// <summary>A private file that is stored twice, in case one copy is damaged.</summary>
public sealed class MirroredFile(string path)
{
    private readonly string[] _paths = [path, path + ".copy"];

    public string Path => path;

    /// <summary>Whether <see cref="Read"/> found only damaged copies.</summary>
    public bool HasLostData { get; private set; }

    public void Write(ReadOnlySpan<byte> bytes)
    {
        foreach (var copyPath in _paths)
            AtomicFile.Write(copyPath, bytes, isPrivate: true);
    }

    /// <summary>
    /// Returns the contents of the first intact copy, or null if there is none. Damaged copies are renamed. They and
    /// missing copies are replaced by the intact one.
    /// </summary>
    /// <param name="parse">Converts the bytes. Has to throw an exception if they are damaged.</param>
    public T? Read<T>(Func<byte[], T> parse) where T : class
    {
        (T Value, byte[] Bytes)? intact = null;
        foreach (var copyPath in _paths.Where(File.Exists))
        {
            try
            {
                var bytes = File.ReadAllBytes(copyPath);
                var value = parse(bytes);
                intact ??= (value, bytes);
            }
            catch (Exception e)
            {
                Log.Error($"{copyPath} is damaged and will be renamed: {e.Message}");
                HasLostData = true;
                TryRepair(() => File.Move(copyPath, FindFreeName(copyPath + ".damaged")));
            }
        }

        if (intact is not var (intactValue, intactBytes))
            return null;
        HasLostData = false;
        foreach (var copyPath in _paths.Where(copyPath => !File.Exists(copyPath)))
            TryRepair(() => AtomicFile.Write(copyPath, intactBytes, isPrivate: true));
        return intactValue;
    }

    private static string FindFreeName(string name) =>
        Enumerable.Range(1, int.MaxValue).Select(n => n == 1 ? name : $"{name}-{n}")
            .First(candidate => !File.Exists(candidate));

    private void TryRepair(Action repair)
    {
        try
        {
            repair();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"can't repair {path}: {e.Message}");
        }
    }
}
