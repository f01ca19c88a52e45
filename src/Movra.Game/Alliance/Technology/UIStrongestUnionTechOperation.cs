/*
 * Lets members donate to a technology or skill, upgrade it, recommend it or activate it. Opening
 * the screen stores the type and id from the event, which all later requests and draws rely on.
 * Each action goes to the server through the union controller, and the screen is redrawn from
 * Union.groupTech when the answer arrives. GetState turns that data into one state, and the
 * drawing code picks its panel by it.
 */
namespace Movra.Game;

/// <summary>Shows one technology or skill of the alliance, with its effects and what a member can do for it.</summary>
[UsesTemplate("UI/TechDonateEffect")]
public partial class UIStrongestUnionTechOperation : XUnionUI
{
    private const int MaxEffects = 3, DiamondPriceStep = 10;
    private const float PulseSeconds = 0.2f, RiseSeconds = 0.6f, RiseDistance = 120;

    /// <summary>
    /// Effects in the order they were started. One that has finished is destroyed but stays in the
    /// queue, so an entry may refer to a destroyed object.
    /// </summary>
    private readonly Queue<SceneObject> effectPool = new();
    private string type = "";
    private string techid = "";

    public enum States
    {
        Donating = 1,
        Max,
        Upgrading,
        Lock,
        Upgradeable,
        Activable,
        Buff,
    }

    protected override bool IsForMembers => true;

    private static JsonTree serverInfo => Union.groupTech;

    /// <summary>
    /// The price goes up by 10 each time "d_donate_num" goes down by one: with a limit of 20, the
    /// value 20 costs 10 and the value 17 costs 40.
    /// </summary>
    private static int DiamondPrice =>
        (Rules.GetInt("donation_limit") - serverInfo.GetInt("d_donate_num") + 1) * DiamondPriceStep;

    private bool IsSkill => type == UnionTechUtil.SkillType;

    private int Level => Union.GetTechLvById(techid);

    public static void Show(string type, string techid) =>
        Open("StrongestUnionTechOperationUI", "type", type, "techid", techid);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        (type, techid) = (e.ps.GetString("type"), e.ps.GetString("techid"));
        // Draws the data already at hand without waiting; the reload then brings the current data
        // and redraws through "groupTech".
        UpdateUI();
        Reload();
    }

    /// <summary>
    /// The first matching case wins, so the order matters. Research in progress comes before the
    /// check of points, or a technology that still has enough of them would offer the upgrade
    /// again. A skill that has a level skips the check of requirements. Without a row the
    /// comparisons of points and energy are false, which leaves Donating.
    /// </summary>
    public States GetState() => IsSkill switch
    {
        false when Level == UnionTechUtil.GetMaxLevel(techid) => States.Max,
        false when !UnionTechUtil.IsUnlock(techid, Level) => States.Lock,
        true when Level < 1 && !UnionTechUtil.IsSkillUnlock(techid, Level) => States.Lock,
        _ when Union.IsUpgrading(techid) => States.Upgrading,
        false when UnionTechUtil.IsPointEnough(techid, Level, Union.GetTechPointById(techid)) => States.Upgradeable,
        true when Union.IsSkillActive(techid) => States.Buff,
        true when UnionTechUtil.IsEnergyEnough(techid, Level, Union.GetTechEnergyById(techid)) => States.Activable,
        _ => States.Donating,
    };

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("btn_recommend", Recommend);
        OnTap("btn_tip", () => UIStrongestUnionTechItemDetail.Show(techid));
        OnTap("btn_give1", () => Player.Need<ZubShopController>().UseDiamond(
            DiamondPrice, () => Donate(ZubUnionController.DonateDiamonds), null,
            ZubShopController.EUseDiamondTipFlag.UNION_TECH_DONATE,
            show_stored_value: true, show_message_box: true));
        OnTap("btn_give2", () =>
        {
            // Looked up at the time of the tap, because the level, and with it the price, may have
            // changed since OnStart.
            var price = UnionTechUtil.GetTechItem(techid, Level)!.Goods("need_res")[0];
            if (Shortage.CheckAffordable(price.id, price.count, Shortage.GetNotEnoughMessage(price.id)))
                Donate(ZubUnionController.DonateResources);
        });
        OnTap("btn_upgrade", () => Union.ReqTechUpgrade(techid, type, _ =>
        {
            CloseUI();
            RedrawTree();
        }));
        OnTap("btn_activate", Activate);
        OnTap("points",
            () => UITip.ShowTextTip(Text(IsSkill ? "clan_tech_chargePoint_tips" : "clanTech_clanPoint_desc")));
        OnTap("POINT_P", static () => UITip.ShowZubItemTip("GROUP_GOLD", false));
        OnTap("POINT_T", () => UITip.ShowZubItemTip(IsSkill ? "POINT_E" : "POINT_T", false));
        RedrawOn(UpdateUI, "groupTech");
        ReloadOnMemberChange(Reload);
        Listen(ZubActivityController.NewDay, Reload);
    }

    /// <summary>
    /// Needs no callback: the event for "groupTech" redraws this screen and the tree.
    /// </summary>
    private static void Reload() => Union.ReqTechView(null, fireEvent: true);

    private static void RedrawTree() =>
        UIMgr.instance.OnEvent(UIStrongestUnionTech.Screen, nameof(UIStrongestUnionTech.UpdateUI), false);

    private void Donate(int currency) => Union.ReqTechDoDonate(currency, techid, type, reply =>
    {
        // Comes before the check below, because the tree's amounts must be updated even if this
        // screen has been closed in the meantime.
        UIMgr.instance.OnEvent(UIStrongestUnionTech.Screen, nameof(UIStrongestUnionTech.UpdateRes));
        if (this == null)
            return;
        PlayEffect(reply.GetInt("multiple"));
        UpdateUI();
    });

    private void PlayEffect(int multiple)
    {
        // At most three effects are kept. A fourth donation in quick succession removes the
        // oldest, unless that one has already destroyed itself.
        if (effectPool.Count >= MaxEffects && effectPool.Dequeue() is var oldest && oldest != null)
            Destroy(oldest);
        var effect = AssetStore.Current.Load<Template>("UI/TechDonateEffect")!.Instantiate(xSubObject("info"));
        effectPool.Enqueue(effect);
        var multiplier = effect.Need("sp_ani");
        multiplier.Need<Label>().Text = $"×{multiple}";
        Tween.Scale(multiplier, new Vector3(2, 2, 1), PulseSeconds).Repeat(2, pingPong: true)
            .Then(() =>
                Tween.LocalPosition(effect, Vector3.UnitY * RiseDistance, RiseSeconds).Then(() => Destroy(effect)));
    }

    private void Recommend()
    {
        // Only members of the two ranks R4 and R5 may recommend; the others get a message and no
        // request is sent.
        if (Union.IsR4R5)
            Union.ReqSetRecommendTech(techid, UnionTechUtil.GetTypeById(techid), IsSkill ? "2" : "1",
                static _ => ShowMessage("success"));
        else
            ShowMessage("clanTech_tips2");
    }

    private void Activate()
    {
        // GetState can return Activable at level 0, when the requirements are met and the energy
        // suffices, so the level is checked separately here.
        if (Level < 1)
        {
            ShowMessage("technology_activation_tips");
            return;
        }
        // Reloads the technologies afterwards, because the reply doesn't contain the remaining energy.
        Union.ReqSetGroupSkill(techid, UnionTechUtil.GetTypeById(techid), static _ => Reload());
    }
}
