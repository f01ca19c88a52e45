namespace Movra.Game;

/// <summary>The shops.</summary>
public partial class ZubShopController : XActorBehaviour
{
    /// <summary>Set while the player waits for a purchase: what is delivered then flies into the bag.</summary>
    public static bool NeedPopupReward { get; set; }

    /// <summary>Whether there is an offer for a player who has come back.</summary>
    public bool IsBackPaymentGiftShow() => Object.GetPropController()!.GetInt("back_payment_open") == 1;
}
