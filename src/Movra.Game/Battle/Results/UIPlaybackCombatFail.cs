namespace Movra.Game;

/// <summary>A simple message that a replay ended in defeat.</summary>
public class UIPlaybackCombatFail : CampaignScreen
{
    public static void Show() => UIMgr.instance.ShowUI("PlaybackCombatFailUI");
}
