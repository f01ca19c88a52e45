namespace Movra.Game;

/// <summary>
/// Keeps a parsed JSON file in memory. The key A logs the number of entries in one section of the file.
/// </summary>
public sealed class TestMemoryLeak : Component
{
    private JsonTree m_data = new();

    protected override void OnStarted() =>
        m_data = JsonTree.Parse(File.ReadAllText(DebugSettings.GetTestFilePath("kuv_hero.txt"))) ?? m_data;

    protected override void OnFrame()
    {
        if (InputState.Current.WasPressed(Key.A))
            Log.Info($"{m_data.GetSubJsonTree("H1", JsonTree.Empty).Count}");
    }
}
