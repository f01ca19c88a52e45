namespace Movra.Game;

/// <summary>The bare word that a replay ended in defeat.</summary>
public class UIPlaybackCombatFail : CampaignScreen
{
    public static void Show() => UIMgr.instance.ShowUI("PlaybackCombatFailUI");
}
