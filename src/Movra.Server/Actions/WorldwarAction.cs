namespace Movra.Server;

/// <summary>
/// Handles the world map's bookmarks, searches, wonders, prisoners and rebels, the king's powers, and the peace shield.
/// </summary>
internal sealed partial class WorldwarAction : GameAction
{
    private Protection Protection => new(Player);

    public void setPeaceBuff()
    {
        if (Player.FinishedLevel(Player.CastleSlot) < Tables["kelda_rule"].Int("peace_unlock"))
            throw new RefusalException("msg_code_102");
        if (Player.Data.Long("peace_cd") > Now || Protection.IsAtPeace || Hallows.WornBy(Player) != null)
            throw new RefusalException("msg_paix_04");
        new WarFever(Player).RefuseIfOn();
        Player.SetTimedBuff(Protection.Peace, 1, Now + Tables["peace_buff"].Long("peace_time.buff_time"));
        Prison.ReleaseAll();
    }

    public void delPeaceBuff() => Protection.EndPeace();
}
