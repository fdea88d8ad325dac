namespace OVMod.SubSystem;

/// <summary>What is sold for money.</summary>
public sealed partial class Store : Base
{
    public sealed partial class Product
    {
        /// <summary>Its interval and its limit allow another purchase now.</summary>
        public bool IsPurchasable => NotBuilt.Yet(false);
    }

    /// <summary>The product of an id, in whatever category.</summary>
    public Product? Find(string id) => NotBuilt.Yet<Product?>(null);
}
