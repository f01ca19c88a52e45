using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>A castle's protection from attacks: a shield from an item, or peace at the player's request.</summary>
internal sealed class Protection(Player player)
{
    public const string Shield = "10_shield", Peace = "10_peace_condition";

    public bool IsOn => player.TimedBuff(Shield) > 0 || IsAtPeace;

    public bool IsAtPeace => player.TimedBuff(Peace) > 0;

    public void EndPeace()
    {
        if (!IsAtPeace)
            return;
        player.Data["peace_cd"] = player.Now + player.Tables["kelda_rule"].Long("peace_cd");
        player.MarkChanged("peace_cd");
        player.EndTimedBuff(Peace);
    }

    public void EndShield()
    {
        if (player.TimedBuff(Shield) == 0)
            return;
        player.EndTimedBuff(Shield);
        new CityBuffs(player).RemoveItemsOf(Shield);
        player.Tx.Pushes.ToPlayer(player.Id, AckBuff, []);
    }
}
