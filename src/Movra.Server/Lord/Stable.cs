using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>A lord's mounts. The effects of all his mounts apply, whichever he rides.</summary>
internal sealed class Stable(Player player)
{
    public JsonObject View => player.Data.GetOrAdd("Rideview");

    public IEnumerable<JsonNode?> Effects =>
        NormalMounts.Where(mount => mount.Int("grade") <= View.Int("grade")).Select(mount => mount.Text("mount_id"))
        .Concat(View["special"].Members().Select(mount => mount.Key))
        .Select(id => player.Tables["kelda_mount_effect_FB"][id]);

    private IEnumerable<JsonNode?> NormalMounts =>
        player.Tables["kelda_mount_FB"]["normal"].Members().Select(row => row.Value);

    /// <summary>
    /// Gives the lord the normal mount of the next grade and lets him ride it. The price is in the row of the current
    /// grade, or in the first mount's own row if the lord has no normal mount yet.
    /// </summary>
    public void UpgradeNormal()
    {
        var grade = View.Int("grade");
        var next = FindNormalMount(grade + 1) ?? throw new RefusalException("castle_tipsB3");
        new Bill(player, player.Tables).Add((FindNormalMount(grade) ?? next)["advance"]).Pay();
        (View["grade"], View["on"]) = (grade + 1, next.Text("mount_id"));
    }

    public void BuySpecial(string id)
    {
        if (player.Tables["kelda_mount_FB"].At("special." + id) is not { } mount || View.At("special." + id) != null)
            throw RefusalException.Impossible();
        new Bill(player, player.Tables).Add(mount["exchange"]).Pay();
        View.Set("special." + id, 1);
        View["on"] = id;
    }

    public void RideNormal(int grade) =>
        View["on"] = (grade <= View.Int("grade") ? FindNormalMount(grade) : null)?.Text("mount_id")
        ?? throw new RefusalException("mount_tips8");

    public void RideSpecial(string id) =>
        View["on"] = View.At("special." + id) != null ? id : throw RefusalException.Impossible();

    private JsonNode? FindNormalMount(int grade) => NormalMounts.FirstOrDefault(mount => mount.Int("grade") == grade);
}
