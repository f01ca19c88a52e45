namespace Movra.Game;

/// <summary>Keeps a test file in memory as a tree. The key A logs the number of members of one part.</summary>
public sealed class TestMemoryLeak : Component
{
    private JsonTree m_data = new();

    protected override void OnStarted() =>
        m_data = JsonTree.Parse(File.ReadAllText(DebugSettings.TestFile("kuv_hero.txt"))) ?? m_data;

    protected override void OnFrame()
    {
        if (InputState.Current.WasPressed(Key.A))
            Log.Info($"{m_data.GetSubJsonTree("H1", JsonTree.Empty).Count}");
    }
}
