/*
 * Takes one player through the systems of the game, with DevelopPlayer setting the order and one
 * method for each system. Goods are granted directly on the server in a transaction, while
 * progress is made through the client's controllers and pages, so both sides are exercised.
 * TryRequest is the common way to send a request and wait for its reply. Steps with a known
 * outcome are checked with Expect; where the order of unlocking isn't known, a method repeats its
 * pass until nothing more is gained and adds the rest to _unreached.
 */
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.City;

// Develops the player as far as possible: research, troops, heroes, equipment, mounts and companions.
public sealed partial class ReachableContentTests
{
    /// <summary>
    /// Currencies get 1000 times this amount, which is 1,000,000,000 and still fits into an int,
    /// whose limit is 2,147,483,647.
    /// </summary>
    private const int LargeAmount = 1_000_000;

    private HeroController Heroes => Player.GetHeroController();

    /// <summary>
    /// The order matters. The goods come before the steps that spend them, and the lord's level
    /// before the campaign, whose levels require it. Heroes are summoned before they are equipped,
    /// and the tasks come last because some of them count only what the earlier steps have
    /// achieved.
    /// </summary>
    private void DevelopPlayer()
    {
        ResearchAll();
        TrainBestTroops();
        InTransaction(static tx =>
        {
            foreach (var (id, row) in tx.Tables["item"].Where(item => item.Value.Int("pack") is > 0 and not 8))
                tx.GetPlayer(1).ChangeGoods(id, Movra.Server.Player.IsCurrency(id) ? 1000 * LargeAmount : LargeAmount);
        });
        // The transaction changes the server only; this item shows that the grant has reached the
        // client.
        WaitUntil(() => GetOwnedCount("HEXP1") >= LargeAmount);
        Expect("lord 60",
            TryRequest(onReply => Items.UseItems("LEXP4", 10_000, onReply))
            && Player.GetMainActorController().lordLv == 60);
        Expect("VIP 15",
            TryRequest(onReply => Items.AddVipPoint(2000, "VIPS3", 0, false, onReply))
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

    private void ResearchAll()
    {
        var institute = City.GetBuildIduById(EnumBuildName.Institute);
        var remaining =
            ConfigManager.Table("kelda_technology").SubTrees().SelectMany(static tree => tree.Row.Keys).ToList();
        // The predicate does the research, and RemoveAll drops what has reached its maximum. A
        // technology may require others that come later in the list, so the pass is repeated until
        // it completes none.
        while (remaining.RemoveAll(ResearchToMaxLevel) > 0)
        {
        }
        _unreached.AddRange(remaining);

        // Researches a technology as far as possible. Returns whether it has reached its maximum level.
        bool ResearchToMaxLevel(string technology)
        {
            UITechnologyTechItem.TryShow(technology, institute);
            var page = WaitForScreen("TechnologyTechItemUI");
            // The page may still show the previous technology, so nothing is pressed before the
            // name matches and no condition is marked red.
            WaitUntil(() => page.xLabel("techName").Text == TechRules.NameOf(technology) && !HasUnmetCondition());
            while (IsShown(page, "UpgradeBtn"))
            {
                var level = City.techView?.GetInt(technology);
                Press(page, "SpeedDiamondBtn");
                // Ends with a higher level or with a condition that blocks the next one. While
                // techView is null the comparison is false, so the wait goes on. A blocked
                // technology stays in the list and is tried again in the next pass.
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
            // The condition does the work. While a star can be gained it is requested; otherwise
            // the quality is raised, which can allow further stars. The loop ends when neither is
            // possible or a request fails.
            while (Heroes.HeroCanUpStar(Heroes.GetHeroByID(id))
                ? TryRequest(onReply => Heroes.LvUpStar(id, reply => onReply(reply!)))
                : Heroes.HeroCanUpQuality(Heroes.GetHeroByID(id), true)
                    && TryRequest(onReply => Heroes.BreachHero(2, id, 0, onReply)))
            {
            }
            // Levels come after stars and quality because the level limit is in the row of the
            // star reached, so it is highest now.
            TryRequest(onReply => Heroes.HeroUpLv(id, Heroes.CheckHeroCanUpMaxLv(id), onReply));
            var hero = Heroes.GetHeroByID(id)!;
            var maxQuality = ConfigManager.Row("hero_star", hero.GetString("grade")).SubTrees().Last();
            Expect($"{id} at its best, but {hero.GetInt("quality")} {hero.GetInt("star")} {hero.GetInt("lv")}",
                (hero.GetString("quality"), hero.GetString("star")) == (maxQuality.Key, maxQuality.Row.Keys.Last())
                && hero.GetInt("lv") == maxQuality.Row.SubTrees().Last().Row.GetInt("lv_limit"));
        }
    }

    /// <summary>Activates every bond between heroes, and unlocks every hero slot of the magic door.</summary>
    private void ActivateBonds()
    {
        var bonds = Player.Need<FettersController>();
        // The levels of a bond are opened in the order of the config, and each has to be Ready
        // when its turn comes, so an earlier level may be what makes the next one available.
        foreach (var bond in FettersController.GetAllFettersConfig()
            .SelectMany(static first => FettersController.GetFettersLvList(first.m_id)))
            Expect($"bond {bond.m_id} {bond.m_lv}", bonds.CheckFettersState(bond) == FettersController.Ready
                && TryRequest(onReply => bonds.FettersActionOpen(bond.m_id, bond.m_lv, onReply, false)));
        var magicDoor = Player.GetMagicDoorController();
        // Starts after the slots that are already open: with 3 unlocked, the first to be requested
        // is 4.
        for (var slotNumber = magicDoor.GetUnlockLanCount() + 1; slotNumber <= magicDoor.maxLanCount; slotNumber++)
        {
            TryRequest(_ => magicDoor.UnlockHeroSlot("D"));
            Expect($"lane {slotNumber}", magicDoor.GetUnlockLanCount() == slotNumber);
        }
    }

    /// <summary>
    /// Forges the first piece of each series of equipment, and upgrades it piece by piece to the last.
    /// </summary>
    private void ForgeEquipment()
    {
        var equipment = Player.Need<EquipController>();
        var pieces = ConfigManager.Table("lord_eq_advance");
        foreach (var (first, _) in pieces.SubTrees().Where(static piece => piece.Row.GetInt("grade") == 1))
        {
            Expect(first,
                TryRequest(onReply => equipment.EquipForging(EquipController.PayDiamonds, first, onReply, false)));
            // Follows "advance_eq_id" from piece to piece. The request names the piece that is
            // owned, while the check is labelled with the one it turns into. The chain has to end
            // in a row where the column is empty.
            for (var id = first; pieces.GetString(id + ".advance_eq_id") is { Length: > 0 } next; id = next)
                Expect(next,
                    TryRequest(onReply => equipment.EquipUpgrade(EquipController.PayDiamonds, id, onReply, false)));
        }
    }

    /// <summary>
    /// Learns all talents of one type, resets them and goes on to the next type, because there are only enough points
    /// for one type. Ends with the first type, because a task asks for its talents.
    /// </summary>
    private void LearnTalents()
    {
        var talents = Player.Need<LordGeniusController>();
        // Loads the talent page first, because the used points are read from the store below.
        TryRequest(onReply => talents.GetLordGeniusInfo(new XUIEventCallback(null, onReply)));
        foreach (var (type, rows) in ConfigManager.Table("kelda_genius").SubTrees().Reverse())
        {
            if (Store.GetInt("genius_page.used_point") > 0)
                TryRequest(onReply => talents.ResetLordGenius("1", onReply));
            var remaining = rows.Keys.ToList();
            // A talent counts as learned when its level is one less than its number of rows, since
            // the rows include level 0: with 6 rows, that is level 5. Learning one can unlock
            // others, so the pass is repeated until it adds none.
            while (remaining.RemoveAll(id => UIUpgradeTech.LordTechIsUnLock(type, id, Store.GetSubJsonTree("genius"))
                && TryRequest(onReply => talents.FullLevelGenius(type, id, "1", onReply))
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
                // All parts of the suit have to gain the star before the suit itself can, so with
                // star 0 each part goes to 1 and then the suit follows. The pattern "is var" only
                // names the value.
                foreach (var (_, row) in SuitController.GetConfigCurrentSuitPartCfg(suit).SubTrees())
                    if (row.GetString("icon") is var partId)
                        Expect($"{partId} {star + 1}", suits.CanPay(SuitController.GetPartPrice(partId, star))
                            && TryRequest(onReply => suits.UpgradeSuitPartStar(partId, onReply)));
                Expect($"suit {suit} {star + 1}", TryRequest(onReply => suits.UpgradeSuitStar(suit, onReply)));
            }
    }

    private void UpgradeMounts()
    {
        var mounts = Player.GetZubMountController();
        // Each upgrade has to lead to the grade of the current row, so this relies on the mounts
        // being listed in ascending order.
        foreach (var (grade, _) in ZubMountController.GetMounts(ZubMountController.Normal).SubTrees())
            Expect("mount " + grade, TryRequest(mounts.UpgradeNormalMount)
                && Store.GetString("Rideview.grade") == grade);
        foreach (var (_, mount) in ZubMountController.GetMounts(ZubMountController.Special).SubTrees())
            if (mount.GetString("mount_id") is var id)
                Expect("mount " + id, TryRequest(onReply => mounts.ExchangeSpecialMount(id, onReply)));
    }

    /// <summary>Searches for companions until all those who can only be met in the street have joined.</summary>
    private void FindCompanions()
    {
        var lovers = Player.Need<LoverController>();
        var unmetCompanions = ConfigManager.Table("girls").SubTrees().Where(static row => row.Row.GetInt("type") == 1)
            .Select(static row => row.Key).ToList();
        // Each round adds 10 searches and uses them up. The limit of 100 rounds ends the loop if
        // someone never turns up, and that companion is then reported as unreached.
        for (var day = 0; unmetCompanions.Count > 0 && day < 100; day++)
        {
            TryRequest(onReply => lovers.RequestCheckNewLady(onReply));
            lovers.AddFind(10);
            TryRequest(_ => lovers.RequestFindAll());
            unmetCompanions.RemoveAll(id => Store.GetInt($"ladyInfo.PYList.{id}.Love") == 1);
        }
        _unreached.AddRange(unmetCompanions);
    }

    /// <summary>
    /// Sends a request and waits for the reply. Returns whether the callback was called, which only happens after a
    /// success.
    /// </summary>
    private bool TryRequest(Action<UIEventCallback> send)
    {
        // A failed request leaves this false, and the wait ends as soon as the request manager is
        // idle. Callers that ignore the callback therefore get false in any case and have to check
        // the stored state instead.
        var isDone = false;
        send(_ => isDone = true);
        WaitUntil(() => isDone || !GlobalManager.requestMgr.isBusy);
        return isDone;
    }
}
