namespace Movra.Packer;

/// <summary>Prevents two packers from writing to the same folder at once.</summary>
internal static class OutputLock
{
    public static FileStream Acquire(string file, TimeSpan timeout)
    {
        for (var waited = TimeSpan.Zero; ; waited += TimeSpan.FromMilliseconds(100))
        {
            try
            {
                return new FileStream(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None, 1,
                    FileOptions.DeleteOnClose);
            }
            catch (IOException) when (waited < timeout)
            {
                Thread.Sleep(100);
            }
        }
    }
}
