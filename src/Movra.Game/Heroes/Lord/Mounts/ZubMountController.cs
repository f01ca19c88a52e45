namespace Movra.Game;

/// <summary>The lord's mounts: a ladder of normal ones, and special ones that are each had for items.</summary>
public class ZubMountController : LordControllerBase
{
    public const string Normal = "normal", Special = "special";
    public const int RideNormal = 1, RideSpecial = 2, Dismount = 3;

    /// <summary>Fired on the main actor when the lord rides another mount.</summary>
    public const string MountChanged = "update_ride_resPath";

    /// <summary>The model of the mount that the lord rides; empty for none.</summary>
    public static string mountResPath { get; private set; } = "";

    public static JsonTree GetMounts(string group) => ConfigManager.Row("kelda_mount_FB", group);

    public static string GetMountResPath(string on_id) =>
        GetMounts(Normal).SubTrees().Concat(GetMounts(Special).SubTrees())
            .FirstOrDefault(mount => mount.Row.GetString("mount_id") == on_id).Row?.GetString("res_path") ?? "";

    /// <summary>What all normal mounts up to a grade give together.</summary>
    public static JsonTree GetNormalMountCp(int grade) => EffectRows.Sum(GetMounts(Normal).SubTrees()
        .Where(mount => mount.Row.GetInt("grade") <= grade)
        .Select(static mount => ConfigManager.Row("kelda_mount_effect_FB", mount.Row.GetString("mount_id"))));

    public static JsonTree GetSpecialMountCp(string mountId) =>
        EffectRows.Sum(ConfigManager.Row("kelda_mount_effect_FB", mountId));

    /// <summary>The items that lead from a grade to the next; the first mount costs what its own row says.</summary>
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

    /// <summary>Mounts or dismounts.</summary>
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

    /// <summary>The new mount is ridden at once; the callback hears of all mounts.</summary>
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
        if (Store.GetSubJsonTree("Rideview") is not { } view)
            return;
        var own = view.GetInt("grade");
        var ladder = GetMounts(Normal).SubTrees().Select(static mount => mount.Row.GetInt("grade")).ToList();
        var canRise = ladder.Contains(own + 1) && GetUpgradePrice(own) is { IsEmpty: false } price && HasItems(price);
        foreach (var grade in ladder)
            RedPoints.SetHandleState($"lord.mount.normal.{grade}", grade == own && canRise);
        foreach (var (_, mount) in GetMounts(Special).SubTrees())
        {
            var key = mount.GetString("grade");
            RedPoints.SetHandleState("lord.mount.special." + key,
                !view.SubTree("special").ContainsKey(key) && HasItems(mount.SubTree("exchange")));
        }
    }
}
