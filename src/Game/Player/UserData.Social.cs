using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Protocol;
using static Varrowmede.Platform.Tracking;
using static Varrowmede.Protocol.Api.Credential.Types;

namespace Varrowmede.Player;

// The social accounts that open the player's account, and the gift for the first of them.
public sealed partial class UserData
{
    /// <summary>A social account was bound or left, or the gift was taken.</summary>
    public event Action? OnSocialInfoChanged;

    public SocialRewardState SocialBindRwdStatus => data.SocialRwdState;

    public bool BindSomeSocial => data.SocialInfos.Count > 0;

    public SocialInfo? GetSocialInfos(CredentialType type) => data.SocialInfos.GetValueOrDefault((int)type);

    public List<CredentialType> GetAllBindSocial() => [.. data.SocialInfos.Keys.Select(type => (CredentialType)type)];

    /// <summary>The bound accounts in a letter to the game's makers: their types and how the player is called there.</summary>
    public string SocialInfosForFeedback => string.Concat(data.SocialInfos.Select(info => $"{info.Key}_{info.Value.Id}|"));

    /// <summary>The whole record, to be looked at.</summary>
    public PBUserData Copy() => data.Clone();

    /// <summary>The whole record as text.</summary>
    public string Dump() => KProto.FormatEnumAsInt(data);

    public void UpdateSocialInfo(CredentialType type, string name, string id)
    {
        data.SocialInfos[(int)type] = new SocialInfo { Name = name, Id = id };
        SocialInfoChanged();
    }

    public void OnSocialBind(CredentialType type)
    {
        data.SocialInfos.TryAdd((int)type, new SocialInfo());
        if (data.SocialRwdState == SocialRewardState.CanNotCollect)
            data.SocialRwdState = SocialRewardState.CanCollect;
        SocialInfoChanged();
    }

    public void ClearAllBindSocial()
    {
        data.SocialInfos.Clear();
        MarkDirty();
    }

    /// <summary>Takes the gift; false when there is none or it was taken before.</summary>
    public bool CollectBindAccountReward()
    {
        if (data.SocialRwdState != SocialRewardState.CanCollect)
            return false;

        var group = NewGroup;
        data.SocialRwdState = SocialRewardState.Collected;
        SocialInfoChanged();
        WithFlyAnim(Vector3.Zero, manualPlay: true, action: player =>
            player.AddItem(Currency.GEM, KTableUtil.GameConfig.AccountReward, ITEM_GAIN_REASON_GEM, group));
        return true;
    }

    private void SocialInfoChanged()
    {
        MarkDirty();
        OnSocialInfoChanged?.Invoke();
    }
}
