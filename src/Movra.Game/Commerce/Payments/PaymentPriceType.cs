namespace Movra.Game;

/// <summary>The two prices of a pack: what it costs, and what it would cost without the offer.</summary>
public enum PaymentPriceType
{
    price = 0,
    original_price = 1,
}
