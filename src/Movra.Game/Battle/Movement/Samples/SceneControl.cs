/*
 * Polls the keys in each frame and sets the global time scale from them.
 */
namespace Movra.Game;

/// <summary>Keys for test scenes: P pauses, Escape quits the program.</summary>
public sealed class SceneControl : Component
{
    public float timeScale = 1;

    private bool m_Paused;

    public void setPause(bool pause) => (m_Paused, Time.Scale) = (pause, pause ? 0 : 1);

    protected override void OnFrame()
    {
        if (InputState.Current.WasPressed(Key.Escape))
            GameHost.Current.Application.Quit();
        // Written in each frame, so timeScale replaces the 1 that setPause sets on resuming, one
        // frame later.
        if (!m_Paused)
            Time.Scale = timeScale;
        if (InputState.Current.WasPressed(Key.P))
            setPause(!m_Paused);
    }
}
