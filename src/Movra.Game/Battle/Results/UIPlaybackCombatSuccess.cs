namespace Movra.Game;

/// <summary>The bare word that a replay ended in victory.</summary>
public class UIPlaybackCombatSuccess : CampaignScreen
{
    public static void Show() => UIMgr.instance.ShowUI("PlaybackCombatSuccessUI");
}
