using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>
/// What keeps others from attacking a castle: a shield, which items give, or the peace of those who ask for it.
/// </summary>
internal sealed class Protection(Player player)
{
    public const string Shield = "10_shield", Peace = "10_peace_condition";

    public bool IsOn => player.TimedBuff(Shield) > 0 || IsAtPeace;

    public bool IsAtPeace => player.TimedBuff(Peace) > 0;

    public void EndPeace()
    {
        if (!IsAtPeace)
            return;
        player.Data["peace_cd"] = player.Now + player.Tables["kelda_rule"].Number("peace_cd");
        player.Touch("peace_cd");
        player.EndTimedBuff(Peace);
    }

    public void EndShield()
    {
        if (player.TimedBuff(Shield) == 0)
            return;
        player.EndTimedBuff(Shield);
        new CityBuffs(player).Forget(Shield);
        player.Turn.Pushes.ToPlayer(player.Id, AckBuff, []);
    }
}
