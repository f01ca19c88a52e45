using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.City;

// Reaches everything that a fully developed city allows, such as research, troops, heroes, equipment and mounts.
public sealed partial class ReachableContentTests
{
    private const int LargeAmount = 1_000_000;

    private HeroController Heroes => Player.GetHeroController();

    private void DevelopPlayer()
    {
        StudyAll();
        TrainBestTroops();
        InTransaction(static tx =>
        {
            foreach (var (id, row) in tx.Tables["item"].Where(item => item.Value.Int("pack") is > 0 and not 8))
                tx.PlayerOf(1).Change(id, Movra.Server.Player.IsCurrency(id) ? 1000 * LargeAmount : LargeAmount);
        });
        WaitUntil(() => Owned("HEXP1") >= LargeAmount);
        Expect("lord 60",
            TryRequest(done => Items.UseItems("LEXP4", 10_000, done)) && Player.GetMainActorController().lordLv == 60);
        Expect("VIP 15",
            TryRequest(done => Items.AddVipPoint(2000, "VIPS3", 0, false, done))
                && Player.GetMainActorController().vip_level == 15);
        UpgradeHeroes();
        ActivateBonds();
        ForgeEquipment();
        LearnTalents();
        UpgradeSuits();
        UpgradeMounts();
        FindCompanions();
        CombineItems();
        EquipHeroes();
        WinCampaign();
        RaiseIntimacy();
        RaiseChild();
        FinishTasks();
    }

    private void StudyAll()
    {
        var institute = City.GetBuildIduById(EnumBuildName.Institute);
        var remaining =
            ConfigManager.Table("kelda_technology").SubTrees().SelectMany(static tree => tree.Row.Keys).ToList();
        while (remaining.RemoveAll(StudyToTheEnd) > 0)
        {
        }
        _unreached.AddRange(remaining);

        // Studies a technology as far as possible. Returns whether it has reached its maximum level.
        bool StudyToTheEnd(string technology)
        {
            UITechnologyTechItem.TryShow(technology, institute);
            var page = WaitForScreen("TechnologyTechItemUI");
            WaitUntil(() => page.xLabel("techName").Text == TechRules.NameOf(technology) && !HasUnmetCondition());
            while (IsShown(page, "UpgradeBtn"))
            {
                var level = City.techView?.GetInt(technology);
                Press(page, "SpeedDiamondBtn");
                WaitUntil(() => City.techView?.GetInt(technology) > level || HasUnmetCondition());
                if (HasUnmetCondition())
                    return false;
            }
            return true;

            bool HasUnmetCondition() => page.xSubObject("list").GetSubObjects().Any(
                static row => row.ActiveInHierarchy && row.FindSubObject("red") is { ActiveSelf: true });
        }
    }

    /// <summary>Trains the best soldiers of each barracks and builds the wall's best traps.</summary>
    private void TrainBestTroops()
    {
        foreach (var (type, soldier) in ((string, string)[])[("B7", "S21"), ("B8", "S22"), ("B9", "S23"),
            ("B10", "S25")])
        {
            UITrainingSoldier.Show(City.GetBuildIduById(type));
            var page = WaitForScreen("TrainingSoldierUI");
            PointerEvents.Current.ClickOn(page.xSubObject($"list/{soldier}/Root"));
            Press(page, "SpeedTrainingBtn");
            WaitUntil(() => Store.GetInt($"soldier_list.{soldier}.sum") > 0);
            page.CloseUI();
        }
        UITrapWorkShop1.Show(EnumBuildName.Door, $"{City.GetBuildLv(EnumBuildName.Door)}");
        PointerEvents.Current.ClickOn(WaitForScreen("TrapWorkShop1UI").Object.FindDeep("T15")!);
        Press(WaitForScreen("TrapWorkShopUI"), "SpeedTrainingBtn");
        WaitUntil(() => City.GetTrapnum("T15") > 0);
    }

    private void UpgradeHeroes()
    {
        foreach (var id in ConfigManager.Table("hero_open").Keys)
        {
            if (!Heroes.IsOwnHero(id))
            {
                Expect(id, Heroes.CanSummon(ConfigManager.Row("hero", id)));
                Heroes.SummonHero(id, null);
                WaitUntil(() => Heroes.IsOwnHero(id) && !GlobalManager.requestMgr.isBusy);
                UIMgr.instance.CloseUI("ShowLotteryHeroUI");
            }
            while (Heroes.HeroCanUpStar(Heroes.GetHeroByID(id))
                ? TryRequest(done => Heroes.LvUpStar(id, reply => done(reply!)))
                : Heroes.HeroCanUpQuality(Heroes.GetHeroByID(id), true)
                    && TryRequest(done => Heroes.BreachHero(2, id, 0, done)))
            {
            }
            TryRequest(done => Heroes.HeroUpLv(id, Heroes.CheckHeroCanUpMaxLv(id), done));
            var hero = Heroes.GetHeroByID(id)!;
            var maximum = ConfigManager.Row("hero_star", hero.GetString("grade")).SubTrees().Last();
            Expect($"{id} at its best, but {hero.GetInt("quality")} {hero.GetInt("star")} {hero.GetInt("lv")}",
                (hero.GetString("quality"), hero.GetString("star")) == (maximum.Key, maximum.Row.Keys.Last())
                && hero.GetInt("lv") == maximum.Row.SubTrees().Last().Row.GetInt("lv_limit"));
        }
    }

    /// <summary>Activates every bond between heroes, and unlocks every hero slot of the magic door.</summary>
    private void ActivateBonds()
    {
        var bonds = Player.Need<FettersController>();
        foreach (var bond in FettersController.GetAllFettersConfig()
            .SelectMany(static first => FettersController.GetFettersLvList(first.m_id)))
            Expect($"bond {bond.m_id} {bond.m_lv}", bonds.CheckFettersState(bond) == FettersController.Ready
                && TryRequest(done => bonds.FettersActionOpen(bond.m_id, bond.m_lv, done, false)));
        var door = Player.GetMagicDoorController();
        for (var slotNumber = door.GetUnlockLanCount() + 1; slotNumber <= door.maxLanCount; slotNumber++)
        {
            TryRequest(_ => door.UnlockHeroSlot("D"));
            Expect($"lane {slotNumber}", door.GetUnlockLanCount() == slotNumber);
        }
    }

    /// <summary>
    /// Forges the first piece of each series of equipment, and upgrades it step by step to the last piece.
    /// </summary>
    private void ForgeEquipment()
    {
        var equipment = Player.Need<EquipController>();
        var pieces = ConfigManager.Table("lord_eq_advance");
        foreach (var (first, _) in pieces.SubTrees().Where(static piece => piece.Row.GetInt("grade") == 1))
        {
            Expect(first, TryRequest(done => equipment.EquipForging(EquipController.PayDiamonds, first, done, false)));
            for (var id = first; pieces.GetString(id + ".advance_eq_id") is { Length: > 0 } next; id = next)
                Expect(next, TryRequest(done => equipment.EquipUpgrade(EquipController.PayDiamonds, id, done, false)));
        }
    }

    /// <summary>
    /// Learns all talents of one type at a time and resets them before the next type, because the points are enough for
    /// one type only. The first type comes last and is kept, because a task asks for it.
    /// </summary>
    private void LearnTalents()
    {
        var talents = Player.Need<LordGeniusController>();
        TryRequest(done => talents.GetLordGeniusInfo(new XUIEventCallback(null, done)));
        foreach (var (type, rows) in ConfigManager.Table("kelda_genius").SubTrees().Reverse())
        {
            if (Store.GetInt("genius_page.used_point") > 0)
                TryRequest(done => talents.ResetLordGenius("1", done));
            var remaining = rows.Keys.ToList();
            while (remaining.RemoveAll(id => UIUpgradeTech.LordTechIsUnLock(type, id, Store.GetSubJsonTree("genius"))
                && TryRequest(done => talents.FullLevelGenius(type, id, "1", done))
                && Store.GetInt("genius." + id) == rows.SubTree(id).Count - 1) > 0)
            {
            }
            _unreached.AddRange(remaining);
        }
    }

    private void UpgradeSuits()
    {
        var suits = Player.Need<SuitController>();
        foreach (var (suit, stars) in ConfigManager.Table("lord_suit_star").SubTrees())
            for (var star = 0; star < stars.Count; star++)
            {
                foreach (var (_, row) in SuitController.GetConfigCurrentSuitPartCfg(suit).SubTrees())
                    if (row.GetString("icon") is var part)
                        Expect($"{part} {star + 1}", suits.CanPay(SuitController.GetPartPrice(part, star))
                            && TryRequest(done => suits.UpgradeSuitPartStar(part, done)));
                Expect($"suit {suit} {star + 1}", TryRequest(done => suits.UpgradeSuitStar(suit, done)));
            }
    }

    private void UpgradeMounts()
    {
        var mounts = Player.GetZubMountController();
        foreach (var (grade, _) in ZubMountController.GetMounts(ZubMountController.Normal).SubTrees())
            Expect("mount " + grade, TryRequest(mounts.UpgradeNormalMount)
                && Store.GetString("Rideview.grade") == grade);
        foreach (var (_, mount) in ZubMountController.GetMounts(ZubMountController.Special).SubTrees())
            if (mount.GetString("mount_id") is var id)
                Expect("mount " + id, TryRequest(done => mounts.ExchangeSpecialMount(id, done)));
    }

    /// <summary>
    /// Searches for companions until all those who can only be met in the street have joined. The others join by
    /// themselves.
    /// </summary>
    private void FindCompanions()
    {
        var lovers = Player.Need<LoverController>();
        var strangers = ConfigManager.Table("girls").SubTrees().Where(static row => row.Row.GetInt("type") == 1)
            .Select(static row => row.Key).ToList();
        for (var day = 0; strangers.Count > 0 && day < 100; day++)
        {
            TryRequest(done => lovers.RequestCheckNewLady(done));
            lovers.AddFind(10);
            TryRequest(_ => lovers.RequestFindAll());
            strangers.RemoveAll(id => Store.GetInt($"ladyInfo.PYList.{id}.Love") == 1);
        }
        _unreached.AddRange(strangers);
    }

    /// <summary>
    /// Sends a request and waits for its end. Returns whether its callback was called, which means success.
    /// </summary>
    private bool TryRequest(Action<UIEventCallback> send)
    {
        var isDone = false;
        send(_ => isDone = true);
        WaitUntil(() => isDone || !GlobalManager.requestMgr.isBusy);
        return isDone;
    }
}
