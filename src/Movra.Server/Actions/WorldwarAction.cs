namespace Movra.Server;

/// <summary>The peace shield.</summary>
internal sealed partial class WorldwarAction : GameAction
{
    private const string Peace = Player.Peace;

    public void setPeaceBuff()
    {
        if (Player.FinishedLevel(Player.Castle) < Tables["kelda_rule"].Int("peace_unlock"))
            throw new Refusal("msg_code_102");
        if (Player.Data.Number("peace_cd") > Now || Player.TimedBuff(Peace) > 0 || Hallows.WornBy(Player) != null)
            throw new Refusal("msg_paix_04");
        Player.NeedCalm();
        Player.SetTimedBuff(Peace, 1, Now + Tables["peace_buff"].Number("peace_time.buff_time"));
        ReleasePrisoners(Player);
    }

    public void delPeaceBuff()
    {
        if (Player.TimedBuff(Peace) <= 0)
            return;
        Player.EndTimedBuff(Peace);
        var end = Now + Tables["kelda_rule"].Number("peace_cd");
        Player.Data["peace_cd"] = end;
        Reply["peace_cd"] = end;
    }
}
