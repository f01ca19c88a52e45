namespace Movra.Game;

/// <summary>
/// The panel of a checkpoint. Unlike other wonder panels, it only warns of the loss of the player's shield before a
/// march.
/// </summary>
public class UICheckPoint : WonderPanel
{
    public static void Show(JsonTree data) => MapPanels.ShowAt("CheckPointUI", data);

    protected override void OnAttack() => ConfirmShieldLoss(Attack);

    protected override void OnRally() => ConfirmShieldLoss(Rally);

    protected override void OnScout()
    {
        if (HasFreeMarch())
            ConfirmShieldLoss(() =>
            {
                SendMarch(Place, MARCH_TP.MARCH_TP_SCOUT, null);
                CloseUI();
            });
    }
}
