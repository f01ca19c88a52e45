/*
 * Adds nothing to the base class, so StartPay answers CantPay.
 */
namespace Movra.Game;

public sealed class PayModeSelectBridge : StorePayAdapter<PayModeSelectBridge>;
