namespace Movra.Game;

/// <summary>The state of a store.</summary>
public enum PAY_ADAPTER_STATE
{
    NOT_INITED = 0,
    INITING = 1,
    READY = 2,
    PURCHASING = 3,
    PURCHASE_OVER = 4,
    INIT_ERROR = 5,
}
