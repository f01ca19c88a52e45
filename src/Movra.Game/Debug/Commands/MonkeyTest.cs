namespace Movra.Game;

/// <summary>Tests the game by clicking and dragging at random.</summary>
public sealed class MonkeyTest : XSmartBehaviour
{
    private const int m_maxEvents = 100_000;

    /// <summary>The number of random points that are tried before giving up.</summary>
    private const int MAX_WAIT_TIMES = 50;
    private const int RoundsPerScreen = 500;
    private const float ClickChance = 60;
    private const float DragChance = 40;

    /// <summary>
    /// The chance in percent that an object is accepted as a target, by its name. Other objects are always accepted.
    /// </summary>
    private static readonly Dictionary<string, int> m_uiProb =
        new() { ["ScreenModalShade"] = 10, ["UI"] = 5, ["ui"] = 5, ["PauseBtn"] = 1 };

    private RoutineHandle? m_last;
    private (int FrameRate, float Scale) m_originalSettings;
    private Vector2 m_position;

    public static MonkeyTest instance { get; private set; } = null!;

    public bool isRunning { get; private set; }

    /// <summary>The number of clicks and drags in this run.</summary>
    public int m_succ { get; private set; }

    private static ApplicationState Application => GameHost.Current.Application;

    /// <param name="maxCount">The number of rounds plus one, or -1 for a very long run.</param>
    public void StartMonkeyTest(int maxCount = -1)
    {
        StopMonkeyTest();
        (isRunning, m_succ, m_originalSettings) = (true, 0, (Application.TargetFrameRate, Time.Scale));
        m_position = InputState.Current.PointerPosition;
        m_last = StartRoutine(Play(maxCount == -1 ? m_maxEvents : maxCount));
    }

    public void StopMonkeyTest()
    {
        StopRoutine(m_last);
        StopAndRestoreSettings();
    }

    protected override void OnCreated() => instance = this;

    private static float RandomPercent() => GlobalManager.GetRandomRange(1, 100);

    private static IEnumerator GoBack(string message)
    {
        Log.Info(message);
        GlobalManager.instance.currentState!.ReturnToLastUI();
        yield return Wait.RealSeconds(2);
    }

    private static SceneObject? ChooseTarget(out Vector2 pixel)
    {
        SceneObject? rejected = null;
        pixel = default;
        for (var i = 0; i < MAX_WAIT_TIMES; i++)
        {
            pixel = new(
                GlobalManager.GetRandomRange(0, Application.ScreenWidth),
                GlobalManager.GetRandomRange(0, Application.ScreenHeight));
            if (PointerEvents.Current.Pick(pixel, out _) is not { } hit || hit == rejected
                || hit.GetComponentInChildren<IClickReceiver>() is null)
                continue;
            if (!m_uiProb.TryGetValue(hit.Name, out var chance) || RandomPercent() <= chance)
                return hit;
            rejected = hit;
        }
        Log.Info($"{Time.Frame},empty loop, ui object not found!");
        return null;
    }

    private void StopAndRestoreSettings()
    {
        if (isRunning)
            (Application.TargetFrameRate, Time.Scale) = m_originalSettings;
        (isRunning, m_last) = (false, null);
    }

    private IEnumerator Play(int maxCount)
    {
        var startFrame = Time.Frame;
        for (var round = 1; round < maxCount; round++)
        {
            yield return Wait.Until(static () => UIMgr.instance.isInputEnabled);
            if (round % RoundsPerScreen == 0)
                yield return GoBack($" 500 round skip,{Time.Frame},return to last ui");
            (Application.TargetFrameRate, Time.Scale) = (60, 1);
            if (!ClickOrDrag())
            {
                yield return Wait.RealSeconds(2);
                if (!ClickOrDrag())
                    yield return GoBack($"{Time.Frame},return to last ui");
            }
            yield return null;
        }
        Log.Info($"monkey test over used_f={Time.Frame - startFrame}");
        StopAndRestoreSettings();
    }

    private bool ClickOrDrag()
    {
        if (ChooseTarget(out var pixel) is not { } target)
            return false;
        var pointer = PointerEvents.Current;
        var delta = pixel - m_position;
        var isDrag = RandomPercent() >= ClickChance && target.GetComponentInParent<IDragReceiver>() is not null
            && RandomPercent() < DragChance;
        Log.Info($"{Time.Frame},{target.Name},{(isDrag ? "OnDrag" : "OnClick")}");
        pointer.Move(m_position = pixel);
        pointer.Press();
        if (isDrag)
            pointer.Move(pixel + delta);
        pointer.Release();
        m_succ++;
        return true;
    }
}
