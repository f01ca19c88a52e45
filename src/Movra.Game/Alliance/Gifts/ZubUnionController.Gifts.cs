/*
 * Requests the gift view for the caller, who must handle the reply in the callback.
 */
namespace Movra.Game;

public partial class ZubUnionController
{
    public static void GetUnionGiftView(UIEventCallback cb) => Request("GroupAction.giftView", [], cb);
}
