/*
 * Completes the order with the buyer's data and pays once PayController has called back for
 * "lehaihai".
 */
namespace Movra.Game;

public sealed class LeHaihaiSDKBridge : ServerOrderBridge
{
    public static LeHaihaiSDKBridge instance => GetOrCreate<LeHaihaiSDKBridge>();

    protected override void CompleteOrder(JsonTree order)
    {
        AddBuyer(order);
        // AddBuyer has just written this key, so the removal must come after it.
        order.Remove("actor_id");
        order["nation_id"] = Lord!.nation_id;
    }

    protected override void Purchase(JsonTree order) =>
        PayController.CreateEmptyOrder(order, "lehaihai", _ => pay(order));
}
