namespace Movra.Game;

/// <summary>
/// The panel of a checkpoint. Before a march, it warns the player only if he would lose his shield. The panels of other
/// wonders check more.
/// </summary>
public class UICheckPoint : WonderPanel
{
    public static void Show(JsonTree data) => MapPanels.ShowAt("CheckPointUI", data);

    protected override void OnAttack() => ConfirmShieldLoss(Attack);

    protected override void OnRally() => ConfirmShieldLoss(Rally);

    protected override void OnScout()
    {
        if (CheckFreeMarch())
            ConfirmShieldLoss(() =>
            {
                SendMarch(CellPosition, MARCH_TP.MARCH_TP_SCOUT, null);
                CloseUI();
            });
    }
}
