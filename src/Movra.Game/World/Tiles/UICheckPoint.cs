namespace Movra.Game;

/// <summary>A checkpoint's panel that sends its marches without further questions.</summary>
public class UICheckPoint : WonderPanel
{
    public static void Show(JsonTree data) => MapPanels.ShowAt("CheckPointUI", data);

    protected override void OnAttack() => Attack();

    protected override void OnRally() => Rally();

    protected override void OnScout()
    {
        if (!HasFreeMarch())
            return;
        March(Place, MARCH_TP.MARCH_TP_SCOUT, null);
        CloseUI();
    }
}
