namespace Movra.Game;

/// <summary>Shows the current step of the battle and the time scale.</summary>
public sealed class BattleFrameDisplay : Component
{
    protected override void OnFrame()
    {
        if (GlobalManager.instance != null && GlobalManager.instance.battleTimeMgr is { } clock)
            Object.Need<Label>().Text = FormattableString.Invariant($"{clock.frameCount:f2} TimeScale:{Time.Scale}");
    }
}
