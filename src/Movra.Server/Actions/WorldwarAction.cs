namespace Movra.Server;

/// <summary>The peace shield.</summary>
internal sealed partial class WorldwarAction : GameAction
{
    private Protection Protection => new(Player);

    public void setPeaceBuff()
    {
        if (Player.FinishedLevel(Player.Castle) < Tables["kelda_rule"].Int("peace_unlock"))
            throw new Refusal("msg_code_102");
        if (Player.Data.Number("peace_cd") > Now || Protection.IsAtPeace || Hallows.WornBy(Player) != null)
            throw new Refusal("msg_paix_04");
        new WarFever(Player).NeedCalm();
        Player.SetTimedBuff(Protection.Peace, 1, Now + Tables["peace_buff"].Number("peace_time.buff_time"));
        Prison.ReleaseAll();
    }

    public void delPeaceBuff() => Protection.EndPeace();
}
