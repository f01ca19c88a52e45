namespace Movra.Server;

internal sealed partial class Player
{
    /// <summary>
    /// As <see cref="UseOrBuy"/>, but the hallow that the request names gives the first item for nothing, and then rests.
    /// </summary>
    /// <param name="hallow">Empty for none.</param>
    public void UseWithHallow(string hallow, string item, long count, bool silently = false)
    {
        if (hallow.Length > 0 && count > 0)
        {
            var held = Data.Tree("lord.hallows.list")?[hallow];
            var rule = _tables["hallows"][hallow];
            if (held.Int("on") != 1 || held.Number("u_t") > Now || rule.Text("item") != item)
                throw new Refusal("msg_impossible_check");
            held!["u_t"] = Now + rule.Number("cd");
            if (--count == 0)
                return;
        }
        UseOrBuy(item, count, silently);
    }
}
