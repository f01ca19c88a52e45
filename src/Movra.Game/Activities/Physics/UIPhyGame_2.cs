namespace Movra.Game;

/// <summary>The level in which a companion is rescued. It is won when the player closes her dance screen.</summary>
public class UIPhyGame_2 : UIPhyGameBase
{
    public static void Show() => Show(2);

    /// <summary>Opens the companion's dance screen.</summary>
    [Callable]
    public void CallRoom() => UILoverGuide.Show();

    protected override void OnStart()
    {
        base.OnStart();
        UIMgr.instance.eventService.SetEventListener("ui_close", this, e =>
        {
            if (e.ps.GetString("ui_name") != "LoverGuideUI" || !IsActive())
                return;
            xWidget<XPhyGameModel>("girl").OpenLight();
            Win();
        });
    }
}
