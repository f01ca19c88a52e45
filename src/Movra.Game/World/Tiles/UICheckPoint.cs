namespace Movra.Game;

/// <summary>
/// A checkpoint's panel, which asks about nothing but the player's shield before it sends his marches.
/// </summary>
public class UICheckPoint : WonderPanel
{
    public static void Show(JsonTree data) => MapPanels.ShowAt("CheckPointUI", data);

    protected override void OnAttack() => DespiteShield(Attack);

    protected override void OnRally() => DespiteShield(Rally);

    protected override void OnScout()
    {
        if (HasFreeMarch())
            DespiteShield(() =>
            {
                March(Place, MARCH_TP.MARCH_TP_SCOUT, null);
                CloseUI();
            });
    }
}
