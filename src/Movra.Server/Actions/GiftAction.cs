/*
 * Returns the diamond factory's state, which FriendAction builds.
 */
namespace Movra.Server;

internal sealed class GiftAction : GameAction
{
    public void diamondGiftList() => Reply.Merge(FriendAction.DiamondFactoryOf(Player));
}
