using HttpRecvData;
using OVMod.Network;

namespace OVMod.SubSystem;

/// <summary>What is sold for money.</summary>
public sealed partial class Store : Base
{
    public sealed partial class Product
    {
        /// <summary>Its interval and its limit allow another purchase now.</summary>
        public bool IsPurchasable => NotBuilt.Yet(false);
    }

    private List<PRODUCT_INFO> m_received = [];

    /// <summary>Asks the server what is on sale; calls back in any case, with true when it told.</summary>
    public void UpdateList(Action<bool>? callback)
    {
        if (HttpNetworkManager.Instance?.ReqProductList(OnAnswer) != true)
            callback?.Invoke(false);

        void OnAnswer(IRecv result)
        {
            if (result.isSuccess && result is SProductListRecv answer)
                m_received = answer.Info ?? [];
            callback?.Invoke(result.isSuccess);
        }
    }

    /// <summary>The product of an id, in whatever category.</summary>
    public Product? Find(string id) => NotBuilt.Yet<Product?>(null);
}
