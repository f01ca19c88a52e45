namespace Movra.Packer;

/// <summary>Keeps two packers from writing to one folder at a time.</summary>
internal static class OutputLock
{
    public static FileStream Take(string file, TimeSpan patience)
    {
        for (var waited = TimeSpan.Zero; ; waited += TimeSpan.FromMilliseconds(100))
        {
            try
            {
                return new FileStream(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None, 1,
                    FileOptions.DeleteOnClose);
            }
            catch (IOException) when (waited < patience)
            {
                Thread.Sleep(100);
            }
        }
    }
}
