namespace Movra.Game;

/// <summary>
/// A checkpoint's panel, which asks about nothing but the player's shield before it sends his marches.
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
                March(Place, MARCH_TP.MARCH_TP_SCOUT, null);
                CloseUI();
            });
    }
}
