namespace Movra.Game;

/// <summary>Writes the battle's step and the time scale into its label.</summary>
public sealed class BattleFrameDisplay : Component
{
    protected override void OnFrame()
    {
        if (GlobalManager.instance != null && GlobalManager.instance.battleTimeMgr is { } clock)
            Object.Need<Label>().Text = FormattableString.Invariant($"{clock.frameCount:f2} TimeScale:{Time.Scale}");
    }
}
