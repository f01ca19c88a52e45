namespace Movra.Game;

/// <summary>The institute: what it studies, or that it is free.</summary>
public class XQueueItemTech : XQueueItemBase
{
    public override void ShowUI() => ShowIdle("Maincity_253");
}
