/*
 * Requests the warehouse data and formats hourly yields, where zero and negative speeds both
 * become "0/h".
 */
namespace Movra.Game;

public partial class ZubUnionController
{
    public static void ReqUnionWarehouseView(UIEventCallback cb) => Request("GroupAction.groupWarehouseView", [], cb);

    public static string GetYieldSpeed(float speed) =>
        speed <= 0 ? "0/h" : $"+{LocalizationMgr.FormatNumberByResource(speed)}/h";
}
