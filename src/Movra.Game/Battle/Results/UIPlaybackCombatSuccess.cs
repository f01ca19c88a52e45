namespace Movra.Game;

/// <summary>A simple message that a replay ended in victory.</summary>
public class UIPlaybackCombatSuccess : CampaignScreen
{
    public static void Show() => UIMgr.instance.ShowUI("PlaybackCombatSuccessUI");
}
