namespace Movra.Game;

// Creates the objects on the map: buildings, the army, figures that advertise offers, and the cart.
public sealed partial class XMainCityMap
{
    private const string CartName = "cart";
    private const string GirlName = "girl_td";

    private static readonly Vector2 cartPos = new(406, -74);

    private static readonly Vector2[] m_soldierSquarePos =
    [
        new(-648.3f, 25.6f), new(-728.3f, -0.4f), new(-808.3f, -36.4f), new(-567.3f, -7.6f), new(-647.3f, -43.6f),
        new(-727.3f, -79.6f), new(-486.3f, -50.8f), new(-566.3f, -86.8f), new(-646.3f, -122.8f), new(-405.3f, -94),
        new(-485.3f, -130), new(-565.3f, -166),
    ];

    /// <summary>
    /// Figures that advertise an offer. A figure disappears once the number at its store path "Taken" is no longer 0.
    /// </summary>
    private static readonly (string Name, string Feature, string Taken, Vector2 Start, Vector2 End)[] s_offers =
    [
        ("h3_td", "H3", "payment_first.ice_fn", new(-51, 410), new(-217, 330)),
        ("gift_td", "GIFT", "payment_first.quick_fn", new(-987, 314), new(-774, 201)),
        ("h7_td", "H7", "payment_first.h7_fn", new(-591, 321), new(-478, 261)),
    ];

    private static SceneObject Player => GlobalManager.main_actor!;

    private SceneObject m_scenePanel => xSubObject("scenePanel");

    public static SCENE_ITEM_TYPE GetSceneItemType(string slotId) =>
        int.Parse(slotId, CultureInfo.InvariantCulture) switch
        {
            1 => SCENE_ITEM_TYPE.CASTLE,
            2 => SCENE_ITEM_TYPE.WALL,
            3 => SCENE_ITEM_TYPE.WATCHTOWER,
            5 => SCENE_ITEM_TYPE.TRANSFER,
            6 => SCENE_ITEM_TYPE.PUB,
            8 => SCENE_ITEM_TYPE.CHURCH,
            10 => SCENE_ITEM_TYPE.ALCHEMY,
            20 or 21 or 22 or 24 or 25 or 26 or 28 => SCENE_ITEM_TYPE.FUNCTION,
            23 => SCENE_ITEM_TYPE.WAREHOUSE,
            27 => SCENE_ITEM_TYPE.TREASURE,
            29 => SCENE_ITEM_TYPE.HERORESET,
            >= 41 and <= 44 => SCENE_ITEM_TYPE.BARRACK,
            >= 45 and <= 48 => SCENE_ITEM_TYPE.HOUSE,
            > 60 => SCENE_ITEM_TYPE.RESOURCES,
            _ => SCENE_ITEM_TYPE.OTHERS,
        };

    public void SetNextFrameUpdate()
    {
        if (IsRunning)
            NextFrameOnce(nameof(LoadSceneItem), _ => LoadSceneItem(Player.GetZubCityController().BuildingList));
    }

    public void LoadSceneItem(JsonTree? buildings)
    {
        // Create the slots from top to bottom, so that lower ones are drawn in front.
        foreach (var (slotId, row) in ConfigManager.Table("building_pos")
            .OrderBy(static row => ((JsonTree)row.Value!).GetInt("pos.y")))
        {
            var item = m_scenePanel.Find(slotId) ?? newItem(slotId, (JsonTree)row!);
            item.Need<SceneItem>().SetBuild(buildings?.GetSubJsonTree(slotId));
            GuideActionManager.AddClickRect("CityGrid_" + slotId, item);
        }
        UpdateSolider();
        UpdateGiftHero();
        UpdateCart();
    }

    public void UpdateSolider()
    {
        m_lastUpdateMapItemPoint = ScrollPosition;
        var half = UIMgr.desktopFullSize / m_scale / 2;
        var (x, y) = ((int)half.X + 150, (int)half.Y + 150);
        foreach (var (i, position) in m_soldierSquarePos.Index())
        {
            GetOrCreate(FormattableString.Invariant($"soldier_square_{position.X}_{position.Y}"), "soldier_square",
                position,
                UITroopDetail.Show)
                .Need<SoldierSquare>().Set(i, -x, x, -y, y);
        }
        GetOrCreate("solider_click_node", "solider_click_node", m_soldierSquarePos[4], UITroopDetail.Show);
    }

    public void UpdateGiftHero()
    {
        var features = Player.GetFeatureController();
        foreach (var (name, feature, taken, start, end) in s_offers)
        {
            var isOffered = features.CheckFeatureIsUnlock(feature) && Player.GetPropController().GetInt(taken) == 0;
            UpdateFigure(name, isOffered, start, () =>
                UIFunctionButton.OpenWindow(feature, null))?.Init(feature, start, end);
        }
        var areLoversUnlocked = features.CheckFeatureIsUnlock("B33");
        var girlStart = areLoversUnlocked ? new Vector2(-694, 644) : new Vector2(-783, 629);
        if (UpdateFigure(GirlName, features.CheckFeatureIsUnlock("DANCE"), girlStart, VisitGirl) is not { } girl)
            return;
        girl.needMove = areLoversUnlocked;
        girl.Init("GIRL", girlStart, new Vector2(-813, 591));
    }

    public void UpdateCart()
    {
        var cart = m_scenePanel.Find(CartName);
        if (!Player.Need<CompensationController>().isHaveCompensation)
        {
            cart?.Need<CartItem>().HideCart();
            cart?.SetActive(false);
        }
        else if (cart is not { ActiveSelf: true })
        {
            var item = GetOrCreate(CartName, CartName, cartPos, null).Need<CartItem>();
            item.Object.SetActive(true);
            item.ShowCart();
            item.SetClickListener(static () => UICompensation.ShowUnclaimed(inQueue: false));
        }
    }

    private static void VisitGirl()
    {
        if (Player.GetFeatureController().CheckFeatureIsUnlock("B33"))
            UILover.Show();
        else
            UIFunctionButton.OpenWindow("DANCE", null);
    }

    private static Type GetItemClass(SCENE_ITEM_TYPE kind) => kind switch
    {
        SCENE_ITEM_TYPE.CASTLE => typeof(CastleItem),
        SCENE_ITEM_TYPE.WALL => typeof(WallItem),
        SCENE_ITEM_TYPE.TRANSFER => typeof(TransferItem),
        SCENE_ITEM_TYPE.BARRACK => typeof(SceneBarrackItem),
        SCENE_ITEM_TYPE.RESOURCES => typeof(ResourcesItem),
        SCENE_ITEM_TYPE.FUNCTION => typeof(FunctionItem),
        SCENE_ITEM_TYPE.HOUSE => typeof(HouseItem),
        SCENE_ITEM_TYPE.PUB => typeof(PubItem),
        SCENE_ITEM_TYPE.WAREHOUSE => typeof(WareHouseItem),
        SCENE_ITEM_TYPE.WATCHTOWER => typeof(WatchTowerItem),
        SCENE_ITEM_TYPE.TREASURE => typeof(TreasureItem),
        SCENE_ITEM_TYPE.ALCHEMY => typeof(AlchemyItem),
        SCENE_ITEM_TYPE.HERORESET => typeof(HeroResetItem),
        SCENE_ITEM_TYPE.CHURCH => typeof(ChurchItem),
        _ => typeof(OtherItem),
    };

    private void RegisterListeners()
    {
        ZhuChengCityController.ListenForBuildingChanges(this, SetNextFrameUpdate);
        Player.GetPropController().SetPropertyChangeEventListener("payment_first", this, _ => SetNextFrameUpdate());
        Player.Need<CompensationController>().RegisterCompensation(this, _ => SetNextFrameUpdate());
    }

    private SceneObject newItem(string slotId, JsonTree row)
    {
        var item =
            GetOrCreate(slotId, "slot", SceneItem.GetBuildingPosition(row.GetInt("pos.x"), row.GetInt("pos.y")), null);
        item.AddComponent(GetItemClass(GetSceneItemType(slotId)));
        return item;
    }

    private XMoveHero? UpdateFigure(string name, bool isShown, Vector2 position, Action onTap)
    {
        var figure = isShown ? GetOrCreate(name, "moveHero", position, onTap) : m_scenePanel.Find(name);
        figure?.SetActive(isShown);
        return isShown ? figure!.GetComponent<XMoveHero>() : null;
    }

    /// <summary>
    /// Returns the object with the given name. If there is none, creates it by copying the hidden object
    /// "patterns/<paramref name="pattern"/>".
    /// </summary>
    private SceneObject GetOrCreate(string name, string pattern, Vector2 position, Action? onTap)
    {
        if (m_scenePanel.Find(name) is { } existing)
            return existing;
        var copy = CreateFromPattern(pattern, m_scenePanel);
        (copy.Name, copy.Transform.LocalPosition) = (name, new Vector3(position, 0));
        if (onTap != null)
            copy.SetListener(onTap);
        return copy;
    }
}
