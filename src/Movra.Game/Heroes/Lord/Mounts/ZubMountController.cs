namespace Movra.Game;

/// <summary>
/// The lord's mounts. Normal mounts are unlocked one grade after another; each special mount is exchanged for items.
/// </summary>
public class ZubMountController : LordControllerBase
{
    public const string Normal = "normal", Special = "special";
    public const int RideNormal = 1, RideSpecial = 2, Dismount = 3;

    /// <summary>Fired on the main actor when the lord's current mount has changed.</summary>
    public const string MountChanged = "update_ride_resPath";

    /// <summary>The model of the mount that the lord is riding; empty for none.</summary>
    public static string mountResPath { get; private set; } = "";

    public static JsonTree GetMounts(string group) => ConfigManager.Row("kelda_mount_FB", group);

    public static string GetMountResPath(string on_id) =>
        GetMounts(Normal).SubTrees().Concat(GetMounts(Special).SubTrees())
            .FirstOrDefault(mount => mount.Row.GetString("mount_id") == on_id).Row?.GetString("res_path") ?? "";

    /// <summary>Returns the total buffs of all normal mounts up to a grade.</summary>
    public static JsonTree GetNormalMountCp(int grade) => EffectRows.Sum(GetMounts(Normal).SubTrees()
        .Where(mount => mount.Row.GetInt("grade") <= grade)
        .Select(static mount => ConfigManager.Row("kelda_mount_effect_FB", mount.Row.GetString("mount_id"))));

    public static JsonTree GetSpecialMountCp(string mountId) =>
        EffectRows.Sum(ConfigManager.Row("kelda_mount_effect_FB", mountId));

    /// <summary>
    /// Returns the items needed to upgrade from a grade to the next. The first two upgrades cost the same.
    /// </summary>
    public static JsonTree GetUpgradePrice(int grade) =>
        GetMounts(Normal).SubTrees()
            .FirstOrDefault(mount => mount.Row.GetInt("grade") == Math.Max(1, grade)).Row.SubTree("advance");

    public void GetMountView(UIEventCallback? cb) => Request("RideAction.view", null, reply =>
    {
        Store.UpdatePropertySet(new JsonTree { ["Rideview.special"] = reply.GetSubJsonTree("special") });
        cb?.Invoke(reply);
    });

    public void UpgradeNormalMount(UIEventCallback? cb) => Request("RideAction.inhance", null, reply =>
    {
        Store.UpdatePropertySet(new JsonTree
        {
            ["Rideview.grade"] = reply.GetInt("grade"),
            ["Rideview.on"] = reply.GetString("on"),
            ["Rideview.sword"] = reply.GetInt("sword"),
        });
        cb?.Invoke(reply);
    });

    /// <summary>Lets the lord ride a mount or dismount, depending on <paramref name="type"/>.</summary>
    public void UpgradeMountOn(string mount_id, string grade, int type, UIEventCallback? cb)
    {
        var form = type switch
        {
            RideNormal => JsonTree.Create("grade", grade, "type", type),
            RideSpecial => JsonTree.Create("mount_id", mount_id, "type", type),
            _ => JsonTree.Create("type", type),
        };
        Request("RideAction.mounts", form, reply =>
        {
            Store.UpdatePropertySet(new JsonTree { ["Rideview.on"] = type == Dismount ? "" : mount_id });
            cb?.Invoke(reply);
        });
    }

    /// <summary>
    /// Exchanges items for a special mount, which the lord rides at once. The callback receives the list of all mounts.
    /// </summary>
    public void ExchangeSpecialMount(string mount_id, UIEventCallback? cb) =>
        Request("RideAction.exchange", JsonTree.Create("mount_id", mount_id), reply =>
        {
            Store.UpdatePropertySet(
                new JsonTree { ["Rideview.on"] = mount_id, ["Rideview.sword"] = reply.GetInt("sword") });
            GetMountView(cb);
        });

    protected override void OnStart()
    {
        base.OnStart();
        Store.SetPropertyChangeEventListener("Rideview", this, _ => Update());
        Store.SetPropertyChangeEventListenerNextFrameOnce(BagPath, nameof(CheckMountRed), this, _ => CheckMountRed());
        Update();

        void Update()
        {
            CheckMountRed();
            UpdateMountResPath();
        }
    }

    private void UpdateMountResPath()
    {
        var path = GetMountResPath(Store.GetString("Rideview.on"));
        if (path == mountResPath)
            return;
        mountResPath = path;
        Object.FireEvent(MountChanged, null);
    }

    private void CheckMountRed()
    {
        if (Store.GetSubJsonTree("Rideview") is not { } mountData)
            return;
        var currentGrade = mountData.GetInt("grade");
        var normalGrades = GetMounts(Normal).SubTrees().Select(static mount => mount.Row.GetInt("grade")).ToList();
        var canUpgrade = normalGrades.Contains(currentGrade + 1)
            && GetUpgradePrice(currentGrade) is { IsEmpty: false } price && HasItems(price);
        foreach (var grade in normalGrades)
            RedPoints.SetHandleState($"lord.mount.normal.{grade}", grade == currentGrade && canUpgrade);
        foreach (var (_, mount) in GetMounts(Special).SubTrees())
        {
            var key = mount.GetString("grade");
            RedPoints.SetHandleState("lord.mount.special." + key,
                !mountData.SubTree("special").ContainsKey(key) && HasItems(mount.SubTree("exchange")));
        }
    }
}
